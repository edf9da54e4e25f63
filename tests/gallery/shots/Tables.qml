// After a month: a full house.
import ".."

ShellWindow { place: "tables" }
