// With outlets: what publishing would do.
import ".."

TouchShot { screen: "SharedMenuPage"; steps: ["tap Preview", "sees Publishing would"] }
