import ".."

TouchShot { screen: "ProductPage"; properties: ({restaurantId, productId: "p80"}); steps: ["tap Add to cart"] }
