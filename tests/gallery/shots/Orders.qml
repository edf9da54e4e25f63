// After a month: the bills of today.
import ".."

ShellWindow { place: "orders" }
