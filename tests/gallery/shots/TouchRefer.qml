// After a month
import ".."

TouchShot { screen: "ReferEarnPage"; low: true }
