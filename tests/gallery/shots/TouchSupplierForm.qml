// After a month
import ".."

TouchShot { screen: "PurchasesPage"; steps: ["tap Suppliers…", "tap Add supplier"] }
