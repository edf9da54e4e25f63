// After a month
import ".."

PurchasesWindow { steps: ["click Suppliers…", "click Shivaji Dairy…"] }
