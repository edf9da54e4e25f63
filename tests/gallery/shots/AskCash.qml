import ".."

CounterWindow { bill: "lunch"; steps: ["press Return"] }
