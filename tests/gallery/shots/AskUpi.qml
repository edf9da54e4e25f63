import ".."

CounterWindow { bill: "lunch"; steps: ["press Return", "click Google Pay"] }
