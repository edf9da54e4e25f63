import ".."

ShellWindow { place: "expenses"; steps: ["click Categories", "click Add category", "fill Name: Live music", "click Add", "click Marketing shown"] }
