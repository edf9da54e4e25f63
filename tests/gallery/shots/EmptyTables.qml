// On the first day: no tables.
import ".."

ShellWindow { place: "tables" }
