import ".."

TouchShot { screen: "MyPinPage" }
