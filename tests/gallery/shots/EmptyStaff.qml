// On the first day: only the owner.
import ".."

ShellWindow { place: "staff" }
