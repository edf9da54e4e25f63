// After a month: the drawer is counted, and a little is missing.
import ".."

ShellWindow { place: "reports"; steps: ["click Close day", "fill Opening cash (float): 3000", "fill Counted cash: 12500"] }
