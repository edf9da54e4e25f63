// After a month: why discounts are what they are, and on which bills.
import ".."

TouchShot { place: "reports"; steps: ["tap This month", "sees Discounts, ₹1553.20", "tap Discounts, ₹1553.20", "sees By offer or discount"] }
