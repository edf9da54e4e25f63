import ".."

CounterWindow { bill: "lunch"; steps: ["click Add item note", "type Less spicy"] }
