// After a month: where the stock went.
import ".."

TouchShot { screen: "StockReportsPage"; steps: ["sees Wasted"] }
