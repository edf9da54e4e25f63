import ".."

TouchShot { screen: "InventoryPage"; textScale: 1.3 }
