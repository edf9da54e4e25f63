import ".."

TouchShot { screen: "LanPage" }
