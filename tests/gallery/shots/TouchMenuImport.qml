import ".."

TouchShot { screen: "MenuImportPage" }
