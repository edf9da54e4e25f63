// After a month: a bill is to be cancelled.
import ".."

ShellWindow { place: "orders"; steps: ["click Cancel bill", "click Wrong order"] }
