import ".."

ShellWindow { setting: "billing" }
