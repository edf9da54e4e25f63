import ".."

TouchShot {
    screen: "StationsPage"
}
