import ".."

ShellWindow { setting: "devices" }
