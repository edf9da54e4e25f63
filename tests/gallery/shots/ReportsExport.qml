// After a month: which report leaves as a file, and as what.
import ".."

ShellWindow { place: "reports"; steps: ["click Export (Excel or PDF)", "sees Export Sales summary"] }
