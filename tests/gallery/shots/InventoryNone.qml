import ".."

ShellWindow { place: "inventory"; steps: ["fill Search items: truffles"] }
