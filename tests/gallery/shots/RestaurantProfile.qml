import ".."

ShellWindow { setting: "restaurant" }
