import ".."

TouchShot { screen: "LanPage"; steps: ["tap Type code"] }
