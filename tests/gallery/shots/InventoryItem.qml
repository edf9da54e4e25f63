// After a month: what happened to an item.
import ".."

ShellWindow { place: "inventory"; steps: ["fill Search items: pan", "click Paneer", "sees Show more"] }
