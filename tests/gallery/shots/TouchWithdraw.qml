// After a month
import ".."

TouchShot { screen: "ReferEarnPage"; steps: ["tap Withdraw"] }
