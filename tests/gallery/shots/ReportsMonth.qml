// After a month: how all of it went.
import ".."

ShellWindow { place: "reports"; steps: ["click This month", "sees new vs the same days last month (₹0)"] }
