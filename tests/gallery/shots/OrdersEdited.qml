// After a month: what was changed on a bill.
import ".."

ShellWindow { place: "orders"; steps: ["click Previous day", "click Previous day", "fill Bill no., customer, phone: 1094", "click See changes"] }
