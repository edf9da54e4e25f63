// With outlets: published where its stock isn't known yet.
import ".."

TouchShot {
    screen: "SharedMenuPage"
    warnings: ["46 stock items are new at Spice Route Panaji. Count them there (Inventory → Count stock); until then its dishes show as out of stock."]
}
