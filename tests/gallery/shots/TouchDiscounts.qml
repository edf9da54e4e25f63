// After a month: why discounts are what they are, and on which bills.
import ".."

TouchShot { place: "reports"; steps: ["tap This month", "sees Net sales · this month, ₹1…", "tap Discounts, …", "sees By offer or discount"] }
