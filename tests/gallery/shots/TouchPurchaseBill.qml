import ".."

ScrolledShot { screen: "PurchaseFormPage"; properties: ({restaurantId, isBill: true, fillsLow: true}); by: 4000 }
