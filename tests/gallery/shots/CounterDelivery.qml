import ".."

// A delivery that still needs its customer.
CounterWindow { bill: "delivery" }
