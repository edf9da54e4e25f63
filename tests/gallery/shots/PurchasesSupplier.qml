// After a month
import ".."

ShellWindow { place: "inventory"; steps: ["click Purchases", "click Suppliers…", "click Shivaji Dairy…"] }
