// After a month
import ".."

ScrolledShot { screen: "ReferEarnPage"; by: 4000 }
