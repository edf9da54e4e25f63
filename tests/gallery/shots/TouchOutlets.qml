// With outlets: the owner’s way to all of them.
import ".."

TouchShot { screen: "OutletsPage"; low: true; steps: ["sees Spice Route Panaji"] }
