import ".."

ShellWindow { setting: "restaurant"; tab: 3 }
