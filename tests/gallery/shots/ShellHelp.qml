import ".."

ShellWindow { setting: "help" }
