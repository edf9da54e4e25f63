import "../"

AskWindow { ask: "quick dish"; keys: "Ragi dosa\t110" }
