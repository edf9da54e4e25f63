// After a month: how today goes so far.
import ".."

TouchShot { place: "reports" }
