import Tillora.Touch
import ".."

TouchShot {
    screen: "BillingSettingsPage"
    properties: ({restaurantId, setsUpUpi: true})
    onReady: page => Routes.ask("ReceiptPreview", {controller: page.controller}, null)
}
