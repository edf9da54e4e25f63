// After a month: a table with guests.
import ".."

TouchShot { place: "tables"; steps: ["click Table T7"] }
