// After a month: the birthday of somebody new.
import ".."

TouchShot { screen: "CustomersPage"; steps: ["tap Add customer", "tap Birthday"] }
