import ".."

TouchShot {
    textScale: 1.3
    screen: "BillingSettingsPage"
    properties: ({restaurantId, part: 1})
    onReady: page => page.controller.showsKot = true
}
