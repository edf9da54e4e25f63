import ".."

// A paid bill is corrected, and its guest gets something back.
CounterWindow { bill: "paid"; steps: ["click One less", "click Save changes"] }
