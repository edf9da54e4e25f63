// After a month: money for the wallet of somebody who owes some.
import ".."

ShellWindow { place: "customers"; steps: ["click Aarav Mehta, Turns 57 tomorrow · 1 Jan 1970", "click Top up wallet", "fill Amount: 1500"] }
