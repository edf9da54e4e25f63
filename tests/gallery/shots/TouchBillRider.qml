// After a month: a bill that a rider takes to its guest.
import ".."

TouchShot { place: "orders"; steps: ["tap Payment pending", "tap SR-1164, …"] }
