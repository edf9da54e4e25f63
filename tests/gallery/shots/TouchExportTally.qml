// After a month: its books, for Tally.
import ".."

TouchShot { place: "reports"; steps: ["tap Export (Excel or PDF)", "tap Tally"] }
