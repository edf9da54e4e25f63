// After a month
import ".."

PurchasesWindow { steps: ["click Suppliers…"] }
