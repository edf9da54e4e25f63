import ".."

TouchShot { screen: "StockItemPage"; properties: ({restaurantId, itemId: "FISH"}) }
