// After a month
import ".."

TouchShot { screen: "ShopOrdersPage" }
