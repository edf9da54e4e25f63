import ".."

CounterWindow { bill: "lunch"; steps: ["press F4"] }
