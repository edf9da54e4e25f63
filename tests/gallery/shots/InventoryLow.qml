import ".."

ShellWindow { place: "inventory"; steps: ["click Low stock, 1"] }
