// After a month
import ".."

TouchShot { screen: "PurchasesPage"; low: true; steps: ["tap Shivaji Dairy", "tap Receive"] }
