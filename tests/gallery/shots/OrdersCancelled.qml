// After a month: a bill that was cancelled.
import ".."

ShellWindow { place: "orders"; steps: ["click Cancelled, …"] }
