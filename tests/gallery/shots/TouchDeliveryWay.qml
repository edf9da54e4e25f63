import ".."

// How an order is delivered.
TouchShot {
    bill: "lunch"
    steps: ["click Delivery"]
    onReady: page => page.showsCart = true
}
