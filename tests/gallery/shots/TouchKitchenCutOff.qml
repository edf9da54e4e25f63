// With a kitchen that was cut off
import ".."

TouchShot { screen: "KitchenPage"; low: true }
