// After a month
import ".."

ScrolledShot { screen: "OnlinePaymentsPage"; steps: ["tap Setup"]; by: 4000 }
