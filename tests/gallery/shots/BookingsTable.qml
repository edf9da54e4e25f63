// After a month: a table is held for guests who come later.
import ".."

ShellWindow { place: "bookings"; steps: ["click New booking", "click Table, Any"] }
