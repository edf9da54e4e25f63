// Nothing stands beside the ways to pay.
import ".."

CounterWindow { bill: "lunch"; steps: ["press Return", "click Debit card"] }
