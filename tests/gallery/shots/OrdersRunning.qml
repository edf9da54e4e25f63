// After a month: the tables with guests.
import ".."

ShellWindow { place: "orders"; steps: ["click Running · …"] }
