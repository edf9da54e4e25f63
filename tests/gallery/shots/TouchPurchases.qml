// After a month
import ".."

TouchShot { screen: "PurchasesPage"; low: true }
