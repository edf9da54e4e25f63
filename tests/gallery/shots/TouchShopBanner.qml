// With outlets: the first one has a sales partner, who sells in place of the shop.
import ".."

TouchShot { low: true; steps: ["tap Spice Route", "tap Spice Route Panaji", "seesNo Spice Route Kitchen", "tap More", "sees Shop", "tap Counter", "sees First order from the shop", "seesNo Switched to Spice Route Panaji"] }
