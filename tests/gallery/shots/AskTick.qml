import "../"

AskWindow { ask: "tick" }
