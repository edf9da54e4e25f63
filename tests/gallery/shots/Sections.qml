import ".."

// How the floor is laid out.
ShellWindow { place: "tables"; steps: ["click Sections and tables"] }
