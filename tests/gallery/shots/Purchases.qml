// After a month
import ".."

PurchasesWindow {}
