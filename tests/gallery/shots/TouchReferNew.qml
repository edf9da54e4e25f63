import ".."

ScrolledShot { screen: "ReferEarnPage"; by: 4000 }
