// After a month
import ".."

TouchShot { screen: "OnlinePaymentsPage"; low: true; varies: true }
