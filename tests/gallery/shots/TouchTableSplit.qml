// After a month: one of the guests has paid.
import ".."

TouchShot { place: "tables"; steps: ["click Table T7", "click More", "click Split bill", "click More Egg Curry", "click More Garlic Naan", "press Return", "click Save", "click Exact", "click Save bill"] }
