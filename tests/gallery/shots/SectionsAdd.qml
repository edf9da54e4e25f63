import ".."

// Four tables at once.
ShellWindow { place: "tables"; steps: ["click Sections and tables", "click Add tables"] }
