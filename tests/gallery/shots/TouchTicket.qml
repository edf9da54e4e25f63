// After a month: an order of the kitchen in full.
import ".."

TouchShot { steps: ["hold R2 · KOT 50"] }
