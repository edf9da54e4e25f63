// After a month
import ".."

ScrolledShot { screen: "ShopOrderPage"; properties: ({restaurantId, orderId: "demo-TS-20301"}); by: 4000 }
