// After a month
import ".."

TouchShot { screen: "PurchasesPage"; steps: ["tap To pay…"] }
