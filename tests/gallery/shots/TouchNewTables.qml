import ".."

// Four tables at once.
TouchShot { screen: "FloorPage"; steps: ["click Add tables"] }
