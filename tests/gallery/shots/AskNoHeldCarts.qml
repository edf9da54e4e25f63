import "../"

AskWindow { ask: "no saved carts" }
