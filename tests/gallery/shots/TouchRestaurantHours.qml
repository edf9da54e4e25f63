import ".."

TouchShot {
    screen: "RestaurantSettingsPage"
    properties: ({restaurantId, part: 4})
}
