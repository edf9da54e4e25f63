// After a month: the restaurant at a glance.
import ".."

ShellWindow { place: "home" }
