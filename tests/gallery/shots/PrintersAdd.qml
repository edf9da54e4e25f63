import ".."

ShellWindow { setting: "printers"; onOpened: page => page.actions[0].clicked() }
