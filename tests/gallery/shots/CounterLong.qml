import ".."

// More lines than fit: the last one shows.
CounterWindow { bill: "long" }
