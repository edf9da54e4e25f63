// After a month: which tables join T7.
import ".."

ShellWindow { place: "tables"; steps: ["click Table T7", "click Merge", "click T3, …"] }
