import ".."

ShellWindow { place: "inventory"; steps: ["fill Search items: surmai", "click Surmai", "click Stock in"] }
