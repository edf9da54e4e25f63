// After a month
import ".."

// The delivery apps, and the terms of one.
ShellWindow { setting: "platforms"; steps: ["click Zomato, Commission 22% · gateway 1.84%"] }
