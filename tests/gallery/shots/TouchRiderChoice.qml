// After a month: who delivers it.
import ".."

TouchShot {
    bill: "lunch"
    steps: ["click Delivery", "click Own delivery", "click Rider: assign later"]
    onReady: page => page.showsCart = true
}
