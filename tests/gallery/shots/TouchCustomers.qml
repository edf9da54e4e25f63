// After a month: who owes, and whose day comes up.
import ".."

TouchShot { screen: "CustomersPage" }
