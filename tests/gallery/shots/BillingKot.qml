import ".."

ShellWindow { setting: "billing"; tab: 1; onOpened: page => page.controller.showsKot = true }
