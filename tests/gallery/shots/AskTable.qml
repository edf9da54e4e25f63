import "../"

AskWindow { ask: "table" }
