import ".."

ShellWindow {
    place: "offers"
    steps: ["click Charges · 2", "click Service charge, 5%"]
}
