// After a month
import ".."

ShellWindow { setting: "audit" }
