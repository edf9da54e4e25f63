import ".."

ShellWindow {
    place: "menu"
    steps: ["click Import from Excel", "fill Rows: Starters, Bread pakora, 60"]
}
