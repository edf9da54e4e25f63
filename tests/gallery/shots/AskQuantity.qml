import "../"

AskWindow { ask: "quantity"; keys: "0.750" }
