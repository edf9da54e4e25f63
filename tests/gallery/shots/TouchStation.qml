import ".."

TouchShot {
    screen: "StationsPage"
    steps: ["click Add station"]
}
