// After a month: whose bill it is.
import ".."

TouchShot { ask: "customer" }
