// After a month: one of the guests has paid.
import ".."

TouchShot { place: "tables"; steps: ["click Table T7", "click More", "click Split bill", "click More Chole Masala", "click More Butter Roti", "press Return", "click Save", "click Exact", "click Save bill"] }
