import ".."

TouchShot { ask: "day" }
