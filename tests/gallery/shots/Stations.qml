import ".."

ShellWindow { setting: "stations" }
