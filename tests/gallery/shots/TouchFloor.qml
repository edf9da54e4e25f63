import ".."

// How the floor is laid out.
TouchShot { screen: "FloorPage" }
