import ".."

TouchShot { screen: "ProductionPage"; properties: ({restaurantId, itemId: "BATTER"}); steps: ["fill Quantity made: 8", "tap Add an item", "tap Black urad", "fill Black urad: 2.5", "tap Add an item", "tap Basmati rice", "fill Basmati rice: 60"] }
