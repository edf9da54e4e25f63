import QtQuick
import Tillora.Kit
import Tillora.Windows

// The mark of vegetarian, non-vegetarian and egg dishes; without a type an empty place of the same size.
Icon {
    required property string type        // as it is stored: "v", "n", "e" or ""
    size: 14
    name: type === "" ? "" : Icons.foodMark
    color: type === "v" ? WinPalette.veg : type === "e" ? WinPalette.egg : WinPalette.nonVeg
    Accessible.role: Accessible.Graphic
    Accessible.name: type === "v" ? "Veg" : type === "e" ? "Egg" : "Non-veg"
    Accessible.ignored: type === ""
}
