// After a month: a full house.
import ".."

TouchShot { place: "tables" }
