// After a month: what is behind a bill on credit.
import ".."

TouchShot { screen: "CustomersPage"; steps: ["tap Aarav Mehta", "tap Bill on credit"] }
