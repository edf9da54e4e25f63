import ".."

TouchShot { screen: "ShopPage"; textScale: 1.3 }
