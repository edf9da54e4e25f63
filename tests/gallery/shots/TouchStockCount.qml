import ".."

TouchShot { screen: "CountStockPage"; low: true; steps: ["fill Counted Basmati rice: 46", "fill Counted Black urad: 8.5", "fill Counted Butter: 4.8"] }
