// After a month
import ".."

ShellWindow { setting: "qr" }
