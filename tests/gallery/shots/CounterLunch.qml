import ".."

// A full cart.
CounterWindow { bill: "lunch" }
