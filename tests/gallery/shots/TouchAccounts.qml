// After a month: where the money is.
import ".."

TouchShot { screen: "AccountsPage"; low: true }
