import ".."

TouchShot {
    screen: "OffersPage"
    steps: ["click New charge", "click Add automatically", "click Create charge"]
}
