import ".."

TouchShot { screen: "ShopPage"; ask: "shop failed"; low: true }
