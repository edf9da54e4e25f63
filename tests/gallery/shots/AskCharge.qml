import "../"

AskWindow { ask: "charge"; keys: "\r" }
