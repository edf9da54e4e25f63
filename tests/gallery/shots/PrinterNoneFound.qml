import ".."

ShellWindow { setting: "printers"; steps: ["click Add printer", "click KOT printer"] }
