import ".."

CounterWindow { bill: "lunch"; steps: ["click Charge", "press Return"] }
