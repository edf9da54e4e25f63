import ".."

// The guest scans what there is to pay.
TouchShot {
    low: true
    bill: "lunch"
    onReady: page => {
        page.showsCart = true
        page.controller.save()
    }
    steps: ["tap Google Pay"]
}
