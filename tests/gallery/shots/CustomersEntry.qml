// After a month: what is behind a bill on credit.
import ".."

ShellWindow { place: "customers"; steps: ["click Aarav Mehta, Turns 57 tomorrow · 1 Jan 1970", "click Bill on credit, 8:34 pm · Bill SR-1085, +₹1575", "sees Open bill"] }
