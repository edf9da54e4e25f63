import "../"

AskWindow { ask: "text" }
