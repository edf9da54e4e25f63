import ".."

TouchShot {
    screen: "MenuPage"
    steps: ["click Categories · 8", "click Tandoor"]
}
