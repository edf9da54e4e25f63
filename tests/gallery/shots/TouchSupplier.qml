// After a month
import ".."

TouchShot { screen: "PurchasesPage"; low: true; steps: ["tap To pay…", "tap Patil Wholesale Grocers"] }
