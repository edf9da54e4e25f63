import ".."

// A full cart of a guest who has points.
CounterWindow { bill: "points" }
