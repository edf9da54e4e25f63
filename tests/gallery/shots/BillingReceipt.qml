import ".."

ShellWindow { setting: "billing"; tab: 1 }
