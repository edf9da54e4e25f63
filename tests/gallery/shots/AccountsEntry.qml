// After a month: what an entry was.
import ".."

ShellWindow { place: "accounts"; steps: ["click Current account…", "click Transfer from Swiggy…"] }
