import "../"

AskWindow { ask: "cash"; keys: "1500" }
