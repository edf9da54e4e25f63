// With outlets: crates that have arrived.
import ".."

TouchShot { screen: "TransfersPage"; steps: ["tap From Spice Route Kitchen", "sees What arrived"] }
