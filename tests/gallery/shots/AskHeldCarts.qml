import "../"

AskWindow { ask: "saved carts" }
