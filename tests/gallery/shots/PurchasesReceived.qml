// After a month
import ".."

ShellWindow { place: "inventory"; steps: ["click Purchases", "click Received"] }
