import ".."

TouchShot { screen: "ShopPage"; textScale: 1.3; steps: ["tap Add", "tap Cart", "tap Add your business GSTIN"] }
