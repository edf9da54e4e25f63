// After a month: the bill of a guest who owes something and has points.
import ".."

ShellWindow { place: "counter"; steps: ["click Gobi 65, ₹210", "press F3", "type Ritu Bansal", "press Return", "sees Use points"] }
