// After a month: what was changed on a bill.
import ".."

ShellWindow { place: "orders"; steps: ["click Previous day", "click Paid · edited", "click See changes"] }
