// After a month: an order that our own riders take to its guest.
import ".."

TouchShot {
    bill: "lunch"
    steps: ["click Delivery", "click Own delivery"]
    onReady: page => page.showsCart = true
}
