import ".."

ShellWindow {
    place: "menu"
    steps: ["click Stations · 4", "click Drinks, 1 category"]
}
