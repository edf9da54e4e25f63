import ".."

ShellWindow { setting: "restaurant"; tab: 2 }
