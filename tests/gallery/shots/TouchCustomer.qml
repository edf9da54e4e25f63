// After a month: somebody who owes.
import ".."

TouchShot { screen: "CustomersPage"; steps: ["tap Aarav Mehta"] }
