// With outlets: crates for another one.
import ".."

TouchShot { screen: "TransferFormPage"; steps: ["tap Choose an outlet", "tap Spice Route Panaji", "tap Add an item", "tap Basmati rice", "fill Basmati rice: 10", "tap Add an item", "tap Butter"] }
