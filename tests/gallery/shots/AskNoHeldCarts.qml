import ".."

CounterWindow { bill: "lunch"; steps: ["click Saved carts"] }
