import ".."

TouchShot {
    screen: "OffersPage"
    steps: ["click Offers · 5"]
}
