import ".."

TouchShot { screen: "ProductionPage"; properties: ({restaurantId, itemId: "MAKHANI"}); steps: ["fill Quantity made: 8"] }
