// After a month
import ".."

ShellWindow { place: "feedback" }
