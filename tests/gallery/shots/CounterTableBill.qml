import ".."

// A table that pays.
CounterWindow { bill: "table bill" }
