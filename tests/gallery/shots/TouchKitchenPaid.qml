// With a kitchen that was cut off
import ".."

TouchShot { screen: "KitchenPage"; steps: ["tap Ready, 1", "sees T4 · Paid"] }
