import ".."

ShellWindow {
    place: "menu"
    steps: ["click Paneer Tikka"]
}
