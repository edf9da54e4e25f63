// After a month: which tables join T1.
import ".."

ShellWindow { place: "tables"; steps: ["click Table T1", "click Merge", "click T3, …"] }
