// After a month
import ".."

TouchShot { screen: "KitchenPage" }
