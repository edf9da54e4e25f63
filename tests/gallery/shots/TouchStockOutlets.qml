// With outlets: the way to their transfers.
import ".."

TouchShot { screen: "InventoryPage"; steps: ["tap More", "sees Transfers between outlets"] }
