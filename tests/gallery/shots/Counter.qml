import ".."

// A till that waits for the next guest.
ShellWindow { place: "counter" }
