// After a month: which report leaves as a file, and as what.
import ".."

TouchShot { place: "reports"; steps: ["tap Export (Excel or PDF)"] }
