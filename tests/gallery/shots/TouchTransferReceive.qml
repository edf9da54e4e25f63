// With outlets: crates that have arrived.
import ".."

TouchShot { screen: "TransfersPage"; steps: ["tap TR-4", "sees What arrived"] }
