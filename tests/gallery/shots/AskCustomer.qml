import ".."

CounterWindow { bill: "lunch"; steps: ["press F3"] }
