// On the first day: nothing to sell yet.
import ".."

ShellWindow { place: "counter" }
