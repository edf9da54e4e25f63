import ".."

ShellWindow { place: "inventory"; steps: ["click Count stock", "fill Counted Basmati rice: 46", "fill Counted Black urad: 8.5", "fill Counted Butter: 4.8", "click Counted Chicken"] }
