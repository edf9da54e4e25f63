import ".."

ShellWindow {
    place: "menu"
    steps: ["click Chicken Lollipop", "click Add variant group", "click Link extra stock"]
}
