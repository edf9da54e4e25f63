import "../"

AskWindow { ask: "period" }
