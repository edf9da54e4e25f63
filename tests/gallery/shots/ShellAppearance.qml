import ".."

ShellWindow { setting: "appearance" }
