// On the first day: no dishes.
import ".."

ShellWindow { place: "menu" }
