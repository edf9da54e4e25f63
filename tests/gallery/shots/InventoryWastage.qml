import ".."

ShellWindow { place: "inventory"; steps: ["click Paneer", "click Wastage", "fill Quantity: 0.75"] }
