// After a month
import ".."

TouchShot { screen: "PurchasesPage"; textScale: 1.3; steps: ["tap Shivaji Dairy", "tap Receive"] }
