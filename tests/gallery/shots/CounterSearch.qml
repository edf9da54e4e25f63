import ".."

// A dish is looked for, and Enter would take the first.
ShellWindow {
    place: "counter"
    onShown: page => {
        page.find()
        page.controller.menu.find("naan")
    }
}
