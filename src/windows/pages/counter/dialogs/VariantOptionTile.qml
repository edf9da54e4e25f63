import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// One option of a dish. Space takes it, the arrow keys go to the others and choose the size on their way.
T.AbstractButton {
    id: tile
    required property string price
    required property bool chosen
    required property bool isSize
    implicitHeight: Math.max(Space.entry, name.height + 2 * 10)
    checkable: true
    checked: chosen
    onToggled: checked = Qt.binding(() => chosen)      // what the page says, until it says otherwise
    Keys.onUpPressed: (nextItemInFocusChain(false) as VariantOptionTile)?.arrive(Qt.BacktabFocusReason)
    Keys.onDownPressed: (nextItemInFocusChain(true) as VariantOptionTile)?.arrive(Qt.TabFocusReason)

    function arrive(reason: int): void {
        forceActiveFocus(reason)
        if (isSize && !chosen)
            clicked()
    }

    background: Rectangle {
        radius: 6
        color: tile.chosen ? WinPalette.successFill : "transparent"
        border.width: tile.chosen ? 2 : 1
        border.color: tile.chosen ? WinPalette.accent : WinPalette.stroke
        HoverFill {
            anchors.fill: parent
            radius: 6
            hovered: tile.hovered && !tile.chosen
            selected: tile.down
        }
    }
    Item {
        anchors { fill: parent; leftMargin: Space.medium; rightMargin: Space.medium }
        Rectangle {
            id: mark
            anchors.verticalCenter: parent.verticalCenter
            width: 16
            height: 16
            radius: 8
            color: "transparent"
            border.width: tile.chosen ? 5 : 1.5
            border.color: tile.chosen ? WinPalette.accent : WinPalette.textSecondary
        }
        Label {
            id: name
            anchors { left: mark.right; leftMargin: 10; right: price.left; rightMargin: 10; verticalCenter: parent.verticalCenter }
            wrapMode: Text.Wrap
            text: tile.text
            font: tile.chosen ? Type.strong : Type.body
            Accessible.ignored: true
        }
        Label {
            id: price
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            text: tile.price
            color: WinPalette.textSecondary
        }
    }
    FocusRing { shown: tile.visualFocus; around: 6; inside: true }
}
