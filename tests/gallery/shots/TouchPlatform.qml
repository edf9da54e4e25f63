import ".."

// The terms of a delivery app.
TouchShot { screen: "PlatformsPage"; steps: ["click Zomato"] }
