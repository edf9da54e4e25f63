// After a month
import ".."

TouchShot { screen: "ShopPage"; low: true; steps: ["tap Add"] }
