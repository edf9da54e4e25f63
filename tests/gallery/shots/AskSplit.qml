import "../"

AskWindow { ask: "split" }
