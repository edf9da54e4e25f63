import ".."

TouchShot {
    screen: "MenuScanPage"
    properties: ({restaurantId, scanId: "GONE"})
    steps: ["sees Try again"]
}
