import ".."

ShellWindow { setting: "pin" }
