import "../"

AskWindow { ask: "cash" }
