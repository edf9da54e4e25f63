import ".."

TouchShot { screen: "ShopPage"; steps: ["tap Add", "tap Cart", "sees Price details"] }
