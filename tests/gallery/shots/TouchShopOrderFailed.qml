// After a month
import ".."

TouchShot { screen: "ShopOrderPage"; properties: ({restaurantId, orderId: "demo-TS-18220"}); textScale: 1.3 }
