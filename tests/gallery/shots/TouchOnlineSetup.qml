// After a month
import ".."

TouchShot { screen: "OnlinePaymentsPage"; steps: ["tap Setup"] }
