import ".."

// More lines than fit.
CounterWindow { bill: "long" }
