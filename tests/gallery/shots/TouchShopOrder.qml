// After a month
import ".."

TouchShot { screen: "ShopOrderPage"; properties: ({restaurantId, orderId: "demo-TS-20301", placed: true}) }
