import ".."

CounterWindow { bill: "table bill"; steps: ["press Ctrl+N", "click Dine-in"] }
