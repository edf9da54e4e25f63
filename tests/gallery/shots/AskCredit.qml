import "../"

AskWindow { ask: "credit" }
