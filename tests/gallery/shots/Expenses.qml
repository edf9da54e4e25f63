// After a month
import ".."

ShellWindow { place: "expenses" }
