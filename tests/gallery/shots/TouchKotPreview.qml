import Tillora.Touch
import ".."

TouchShot {
    screen: "BillingSettingsPage"
    properties: ({restaurantId, part: 1})
    onReady: page => {
        page.controller.showsKot = true
        page.controller.set("kotFont", 2)
        Routes.ask("ReceiptPreview", {controller: page.controller}, null)
    }
}
