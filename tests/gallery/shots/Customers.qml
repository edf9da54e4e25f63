// After a month: who is known, with the page of one who owes.
import ".."

ShellWindow { place: "customers"; steps: ["click Aarav Mehta, Turns 57 tomorrow · 1 Jan 1970"] }
