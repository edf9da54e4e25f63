// After a month
import ".."

PurchasesWindow { steps: ["click Shivaji Dairy, Ordered…"] }
