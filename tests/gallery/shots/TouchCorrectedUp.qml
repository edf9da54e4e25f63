import ".."

// A paid bill is corrected, and its guest pays the rest.
TouchShot {
    bill: "paid"
    steps: ["click One more", "click Save changes"]
    onReady: page => page.showsCart = true
}
