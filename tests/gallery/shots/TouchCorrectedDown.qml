import ".."

// A paid bill is corrected, and its guest gets something back.
TouchShot {
    bill: "paid"
    steps: ["click One less", "click Save changes"]
    onReady: page => page.showsCart = true
}
