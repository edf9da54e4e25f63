import ".."

ShellWindow { setting: "restaurant"; tab: 4 }
