// After a month: tips are handed to those who earned them.
import ".."

TouchShot { place: "reports"; steps: ["tap Pay out tips"] }
