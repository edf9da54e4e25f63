// After a month: what this PC tells of.
import ".."

ShellWindow { setting: "notifications" }
