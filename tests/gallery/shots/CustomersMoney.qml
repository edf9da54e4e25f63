// After a month: somebody pays what they owe.
import ".."

ShellWindow { place: "customers"; steps: ["click Aarav Mehta, Turns 57 tomorrow · 1 Jan 1970", "click Collect"] }
