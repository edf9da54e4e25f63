// After a month.
import ".."

TouchShot { place: "orders"; steps: ["tap Pick a day"] }
