// With outlets: crates that have arrived, one of them short.
import ".."

TouchShot { screen: "TransfersPage"; steps: ["tap Going out", "tap TR-2", "sees Received"] }
