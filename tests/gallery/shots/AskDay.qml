import "../"

AskWindow { ask: "day" }
