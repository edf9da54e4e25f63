import ".."

ScrolledShot { screen: "ProductPage"; properties: ({restaurantId, productId: "p80"}); by: 4000 }
