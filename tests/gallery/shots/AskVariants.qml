import "../"

AskWindow { ask: "variants" }
