// After a month: a paid bill is to be cancelled, and its guest gets the money back.
import ".."

TouchShot { place: "orders"; low: true; steps: ["tap SR-1167…", "tap Cancel bill"] }
