// After a month
import ".."

ShellWindow { place: "kitchen" }
