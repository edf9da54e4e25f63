// After a month
import ".."

TouchShot { screen: "PurchasesPage"; steps: ["tap Bills", "tap Patil Wholesale Grocers", "tap More", "tap Send stock back"] }
