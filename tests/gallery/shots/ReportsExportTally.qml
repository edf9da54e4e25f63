// After a month: its books, for Tally.
import ".."

ShellWindow { place: "reports"; steps: ["click Export (Excel or PDF)", "click Tally, To import into TallyPrime"] }
