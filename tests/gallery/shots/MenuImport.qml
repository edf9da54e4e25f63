import ".."

ShellWindow {
    place: "menu"
    steps: ["click Import from Excel", "click Show an example"]
}
