import QtQuick
import Tillora.Touch

// How many stars a guest gave.
Rectangle {
    id: tile
    required property int rating
    width: 44
    height: 40
    radius: Size.radius
    color: rating < 3 ? Colors.dangerSoft : rating < 4 ? Colors.warningSoft : Colors.brandSoft
    Accessible.role: Accessible.StaticText
    Accessible.name: `${rating} of 5 stars`
    Label { anchors.centerIn: parent; text: `${tile.rating}★`; font: Type.strong; color: tile.rating < 3 ? Colors.danger : tile.rating < 4 ? Colors.warning : Colors.brandInk; Accessible.ignored: true }
}
