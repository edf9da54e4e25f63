import ".."

// A saved bill that is corrected.
CounterWindow { bill: "edited" }
