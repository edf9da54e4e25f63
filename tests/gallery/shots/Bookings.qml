// After a month: who is expected today, and a new booking.
import ".."

ShellWindow { place: "bookings"; steps: ["click New booking"] }
