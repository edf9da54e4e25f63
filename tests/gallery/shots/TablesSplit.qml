// After a month: one of the guests has paid.
import ".."

ShellWindow { place: "tables"; steps: ["click Table T7", "click Split bill", "click More Chole Masala", "click More Butter Roti", "press Return", "click Save", "click Exact", "press Return", "click Table T7"] }
