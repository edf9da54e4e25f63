import ".."

TouchShot {
    screen: "MenuPage"
    steps: ["click New dish", "fill Dish name: Cheese Chilli Toast", "click Add dish"]
}
