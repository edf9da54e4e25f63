import ".."

TouchShot {
    screen: "BarcodesPage"
}
