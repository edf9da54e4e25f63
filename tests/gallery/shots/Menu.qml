import ".."

ShellWindow {
    place: "menu"
}
