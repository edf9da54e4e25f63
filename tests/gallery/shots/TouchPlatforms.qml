// After a month: what the delivery apps owe.
import ".."

TouchShot { screen: "PlatformsPage" }
