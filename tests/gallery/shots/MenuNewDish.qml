import ".."

ShellWindow {
    place: "menu"
    steps: ["click New dish", "fill Dish name: Cheese Chilli Toast", "click Add variant group", "click Add dish"]
}
