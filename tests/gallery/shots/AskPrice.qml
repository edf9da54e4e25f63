import "../"

AskWindow { ask: "price" }
