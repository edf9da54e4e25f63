// On the first day: no bills.
import ".."

ShellWindow { place: "orders" }
