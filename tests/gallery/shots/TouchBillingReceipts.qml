import ".."

TouchShot {
    screen: "BillingSettingsPage"
    properties: ({restaurantId, setsUpUpi: true})
}
