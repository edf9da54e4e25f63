import ".."

TouchShot {
    screen: "OffersPage"
    steps: ["click Offers · 5", "click Third naan free", "click Items to buy"]
}
