import ".."

ShellWindow { setting: "restaurant"; tab: 1 }
