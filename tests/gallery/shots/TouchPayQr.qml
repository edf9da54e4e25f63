import ".."

// What a guest scans to pay.
TouchShot {
    bill: "lunch"
    steps: ["click Show UPI QR"]
    onReady: page => page.showsCart = true
}
