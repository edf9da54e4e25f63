// After a month
import ".."

TouchShot { screen: "RidersPage"; low: true }
