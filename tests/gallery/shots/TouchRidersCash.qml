// After a month
import ".."

TouchShot { screen: "RidersPage"; low: true; steps: ["tap Take cash", "sees Exact"] }
