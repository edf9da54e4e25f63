import ".."

ShellWindow {
    place: "offers"
    steps: ["click Weekend 10% off, Bill discount"]
}
