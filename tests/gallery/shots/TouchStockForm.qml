import ".."

TouchShot { screen: "ItemFormPage"; properties: ({restaurantId, itemId: "FISH"}) }
