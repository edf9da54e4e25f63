import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// A dish that a click adds to the bill, and a right click or long press takes off it.
T.AbstractButton {
    id: tile
    required property string name
    required property string price
    required property string foodMark
    required property string photo
    required property bool active
    required property double quantity    // on the bill
    required property string tag
    required property string briefTag
    required property int tagTone
    required property int index
    property int gap: 10                 // to the one below
    signal removed()
    width: (GridView.view?.cellWidth ?? 0) - 10
    height: (GridView.view?.cellHeight ?? 0) - gap
    opacity: active ? 1 : 0.55
    focusPolicy: GridView.isCurrentItem || activeFocus ? Qt.TabFocus : Qt.NoFocus
    text: `${name}, ${price}`
    onPressAndHold: removed()
    visible: index >= 0                  // one that is gone waits to be used again
    background: CardSurface {
        chosen: tile.quantity > 0
        HoverFill {
            anchors.fill: parent
            radius: 8
            hovered: tile.hovered && tile.active
            selected: tile.down && tile.active
        }
    }
    FocusRing {
        shown: tile.visualFocus
        around: 8
        inside: true
    }
}
