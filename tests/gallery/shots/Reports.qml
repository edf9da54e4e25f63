// After a month: how today goes so far.
import ".."

ShellWindow { place: "reports" }
