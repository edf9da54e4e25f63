import "../"

AskWindow { ask: "new printer" }
