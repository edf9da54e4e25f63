import ".."

TouchShot {
    screen: "BillingSettingsPage"
    properties: ({restaurantId, setsUpUpi: true})
    onReady: page => page.preview.open()
}
