// After a month: a delivery that was just sold here.
import ".."
import Tillora.Touch

TouchShot {
    bill: "lunch"
    steps: ["click Delivery", "click Own delivery", "click Save delivery", "click Save anyway", "sees Orders", "click Orders", "click Own delivery"]
    onReady: page => page.showsCart = true
}
