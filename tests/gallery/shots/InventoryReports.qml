// After a month: where the stock went.
import ".."

ShellWindow { place: "inventory"; steps: ["click Stock reports", "sees Wasted"] }
