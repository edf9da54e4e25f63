import ".."

CounterWindow { bill: "lunch"; steps: ["press Return", "click Split payment"] }
