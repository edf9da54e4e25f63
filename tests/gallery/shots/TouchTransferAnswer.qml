// With outlets: another outlet asks for stock.
import ".."

TouchShot { screen: "TransfersPage"; steps: ["tap Going out", "tap To Spice Route Panaji", "sees What to send"] }
