import ".."

// A paid bill is corrected, and its guest pays the rest.
CounterWindow { bill: "paid"; steps: ["click One more", "click Save changes"] }
