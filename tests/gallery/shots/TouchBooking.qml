import ".."

// Somebody books a table.
TouchShot { screen: "BookingsPage"; steps: ["click New booking"] }
