import ".."

CounterWindow { bill: "lunch"; steps: ["press F3", "type 98450 12345"] }
