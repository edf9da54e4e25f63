import ".."

TouchShot {
    screen: "MenuPage"
    steps: ["click Chicken Lollipop", "click Add a group", "fill Group name: Toppings", "click Add option"]
}
