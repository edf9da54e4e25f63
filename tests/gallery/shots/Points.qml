// After a month: what has happened to somebody's points.
import ".."

ShellWindow { place: "customers"; steps: ["click Aarav Mehta, Turns 57 tomorrow · 1 Jan 1970", "click View all points history"] }
