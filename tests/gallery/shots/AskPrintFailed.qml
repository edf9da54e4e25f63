import "../"

AskWindow { ask: "print failed" }
