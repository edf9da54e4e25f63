import ".."

TouchShot { screen: "StaffPage" }
