import ".."

ShellWindow { setting: "network"; readonly property bool busy: true }
