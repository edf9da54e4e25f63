import ".."

// Nobody has sold anything yet: each card says what will stand there.
ShellWindow { place: "home" }
