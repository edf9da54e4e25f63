import ".."

ShellWindow {
    place: "menu"
    steps: ["click Categories · 8"]
}
