// On the first day: nobody expected.
import ".."

ShellWindow { place: "bookings" }
