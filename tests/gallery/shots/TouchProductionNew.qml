import ".."

TouchShot { screen: "ProductionPage" }
