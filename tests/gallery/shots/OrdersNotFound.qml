// After a month: a search that finds nothing.
import ".."

ShellWindow { place: "orders"; steps: ["fill Bill no., customer, phone: 98450 00000"] }
