import "../"

AskWindow { ask: "upi" }
