// On the first day: nobody known.
import ".."

ShellWindow { place: "customers" }
