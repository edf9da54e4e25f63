// After a month
import ".."

TouchShot { screen: "PurchasesPage"; low: true; steps: ["tap Bills", "tap Patil Wholesale Grocers"] }
