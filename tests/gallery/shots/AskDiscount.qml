import "../"

AskWindow { ask: "discount" }
