import ".."

ShellWindow { setting: "printers" }
