// After a month
import ".."

PurchasesWindow { steps: ["click Received"] }
