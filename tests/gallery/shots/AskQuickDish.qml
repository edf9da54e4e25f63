import ".."

CounterWindow { bill: "lunch"; steps: ["press Ctrl+Q", "type Ragi dosa", "press Tab", "type 110"] }
