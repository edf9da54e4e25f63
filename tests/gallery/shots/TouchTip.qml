import ".."

// A tip for the waiter.
TouchShot {
    bill: "lunch"
    steps: ["click Tip"]
    onReady: page => page.showsCart = true
}
