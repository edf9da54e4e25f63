import ".."

TouchShot {
    screen: "MenuPage"
}
