import ".."

TouchShot {
    screen: "RestaurantSettingsPage"
    properties: ({restaurantId, part: 0})
}
