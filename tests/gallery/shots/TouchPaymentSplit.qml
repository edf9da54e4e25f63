import ".."

// A payment in parts.
TouchShot {
    bill: "lunch"
    steps: ["click Save", "click Split payment"]
    onReady: page => page.showsCart = true
}
