import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// Whose bill it is. A click picks somebody.
CardSurface {
    id: card
    required property CartPane cart
    readonly property var customer: cart.customer
    readonly property bool isKnown: customer.name !== ""
    implicitHeight: person.height + (points.visible ? points.height : 0)
    radius: 6
    RowLayout {
        id: person
        width: parent.width - (card.isKnown ? Space.small : 0)       // before its button
        height: Math.max(54, who.height + 14)
        spacing: Space.tiny
        PushButton {
            id: picker
            Layout.fillWidth: true
            Layout.fillHeight: true
            text: card.isKnown ? card.customer.name : "Add customer"
            onClicked: card.cart.pickCustomer()
            HoverFill {
                anchors { fill: parent; margins: 1 }
                radius: 5
                hovered: picker.hovered
                selected: picker.down
            }
            WinMonogram {
                id: monogram
                x: 10
                anchors.verticalCenter: parent.verticalCenter
                round: true
                text: card.customer.initials
                Icon {
                    anchors.centerIn: parent
                    visible: !card.isKnown
                    name: Icons.addCustomer
                    size: 20
                    color: WinPalette.successInk
                }
            }
            Column {
                id: who
                anchors { left: monogram.right; right: parent.right; verticalCenter: parent.verticalCenter; leftMargin: 10 }
                Label {
                    width: parent.width
                    text: picker.text
                    font: Type.strong
                    color: card.isKnown && !picker.hovered ? WinPalette.text : WinPalette.accentText
                    Accessible.ignored: true
                }
                Caption {
                    readonly property string detail: card.customer.detail || "F3 to pick"
                    width: parent.width
                    text: Type.inParts(detail)
                    Accessible.name: detail
                    wrapMode: Text.Wrap              // what they owe must not be cut off
                    maximumLineCount: 3
                    color: card.customer.warns ? WinPalette.dangerInk : WinPalette.textSecondary
                }
            }
            FocusRing { shown: picker.visualFocus; around: 6; inside: true }
        }
        Button {
            id: use
            visible: card.customer.points !== "" && !card.customer.usesPoints
            text: "Use points"
            onClicked: card.cart.usePoints()
            Tip { text: card.customer.points; wanted: use.hovered }
        }
        IconButton {
            visible: card.isKnown
            icon.name: Icons.close
            icon.width: 12
            text: "Remove customer"
            onClicked: card.cart.clearCustomer()
        }
    }
    PointsRow {
        id: points
        x: Space.medium
        y: person.height - 4
        height: 28
        visible: card.customer.usesPoints
        cart: card.cart
    }
}
