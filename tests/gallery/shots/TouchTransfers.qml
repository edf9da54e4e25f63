// With outlets: what comes in.
import ".."

TouchShot { screen: "TransfersPage"; low: true; steps: ["sees TR-4"] }
