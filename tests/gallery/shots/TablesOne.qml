// After a month: a table with guests beside the floor.
import ".."

ShellWindow { place: "tables"; onShown: page => page.chosen = page.wide ? "TBT7" : "" }
