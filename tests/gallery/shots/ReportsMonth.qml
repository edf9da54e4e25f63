// After a month: how all of it went.
import ".."

ShellWindow { place: "reports"; steps: ["click This month", "seesNo Fetching older days"] }
