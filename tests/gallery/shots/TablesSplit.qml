// After a month: one of the guests has paid.
import ".."

ShellWindow { place: "tables"; steps: ["click Table T7", "click Split bill", "click More Egg Curry", "click More Garlic Naan", "press Return", "click Save", "click Exact", "press Return", "click Table T7"] }
