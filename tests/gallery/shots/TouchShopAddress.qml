import ".."

TouchShot { screen: "ShopPage"; steps: ["tap Add", "tap Cart", "tap Add delivery address", "tap Save address"] }
