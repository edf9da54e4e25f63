import ".."

// More for a table with guests.
CounterWindow { bill: "table KOT" }
