import ".."

TouchShot { screen: "InventoryPage"; low: true }
