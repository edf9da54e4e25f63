import ".."

ShellWindow {
    place: "menu"
    steps: ["click New category", "fill Category name: tandoor", "click Add category"]
}
