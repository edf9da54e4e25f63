import ".."

ShellWindow { place: "inventory"; steps: ["fill Search items: pan", "click Paneer", "click Wastage", "fill Quantity: 0.75"] }
