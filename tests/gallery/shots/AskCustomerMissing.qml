import "../"

AskWindow { ask: "customer"; keys: "98450 12345" }
