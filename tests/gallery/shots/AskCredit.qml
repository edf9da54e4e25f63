import ".."

CounterWindow { bill: "lunch"; steps: ["press Return", "click Udhar · Rahul Sharma"] }
