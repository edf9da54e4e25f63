import ".."

TouchShot { screen: "StockItemPage"; properties: ({restaurantId, itemId: "FISH"}); low: true; steps: ["tap Stock in"] }
