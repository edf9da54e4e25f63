// After a month: somebody pays what they owe.
import ".."

TouchShot { screen: "CustomersPage"; steps: ["tap Aarav Mehta", "tap Collect"] }
