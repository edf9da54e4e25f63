// After a month: what goes on a bill of its own.
import ".."

ShellWindow { place: "tables"; steps: ["click Table T1", "click Split bill"] }
