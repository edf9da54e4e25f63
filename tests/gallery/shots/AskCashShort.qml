import ".."

CounterWindow { bill: "lunch"; steps: ["press Return", "type 900"] }
