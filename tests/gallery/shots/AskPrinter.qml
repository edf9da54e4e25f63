import "../"

AskWindow { ask: "printer" }
