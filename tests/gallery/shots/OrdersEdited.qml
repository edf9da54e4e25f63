// After a month: what was changed on a bill.
import ".."

ShellWindow { place: "orders"; steps: ["fill Bill no., customer, phone: 1162", "click See changes"] }
