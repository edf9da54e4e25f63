import ".."

TouchShot { screen: "StockItemPage"; properties: ({restaurantId, itemId: "FISH"}); steps: ["tap Wastage", "fill Quantity: 0.75"] }
