import ".."

CounterWindow { bill: "lunch"; steps: ["press F3", "click New customer", "press Return"] }
