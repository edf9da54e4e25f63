// After a month: more for a table with guests, and what its kitchen has already.
import ".."

TouchShot { place: "tables"; steps: ["click Table T7", "click New KOT", "click Veg Manchurian, ₹220", "click Cart, 1 item, ₹231", "click Already sent to kitchen · 7 items"] }
