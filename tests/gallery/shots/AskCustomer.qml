import "../"

AskWindow { ask: "customer" }
