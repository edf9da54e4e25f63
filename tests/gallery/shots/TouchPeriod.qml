import ".."

TouchShot { ask: "period" }
