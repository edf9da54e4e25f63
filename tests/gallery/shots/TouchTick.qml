import ".."

TouchShot { ask: "tick" }
