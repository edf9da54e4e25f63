import ".."

// Which delivery app is new.
TouchShot { screen: "PlatformsPage"; steps: ["click Add platform"] }
