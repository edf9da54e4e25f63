import ".."

TouchShot { screen: "ShopPage"; ask: "shop paying"; varies: true }
