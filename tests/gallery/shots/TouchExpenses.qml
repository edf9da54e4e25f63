// After a month
import ".."

TouchShot { screen: "ExpensesPage"; low: true }
