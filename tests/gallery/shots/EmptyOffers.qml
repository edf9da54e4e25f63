// On the first day: no offers.
import ".."

ShellWindow { place: "offers" }
