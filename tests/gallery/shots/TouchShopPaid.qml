import ".."

TouchShot { screen: "ShopPage"; ask: "shop paid" }
