// After a month: an order of the kitchen in full.
import ".."

TouchShot { steps: ["hold T10 · KOT 51"] }
