import ".."

TouchShot {
    screen: "MenuPage"
    steps: ["click Chicken Lollipop"]
}
