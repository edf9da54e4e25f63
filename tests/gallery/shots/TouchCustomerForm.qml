// After a month: somebody new, searched by their number.
import ".."

TouchShot { screen: "CustomersPage"; steps: ["tap Add customer"] }
