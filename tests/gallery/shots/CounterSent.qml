import ".."

// An order that the kitchen has, with new items, of which one runs out.
CounterWindow { bill: "sent" }
