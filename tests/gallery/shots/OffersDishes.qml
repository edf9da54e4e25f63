import ".."

ShellWindow {
    place: "offers"
    steps: ["click Drinks for wallet guests, Item discount", "click Items: 3 dishes"]
}
