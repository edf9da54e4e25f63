import "../"

AskWindow { ask: "new customer"; keys: "\r" }
