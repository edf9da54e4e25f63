import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// One part of the bill's total. What was added by hand or by an offer can be taken off; the taxes open into their parts.
Item {
    id: line
    required property CartPane cart
    required property string label
    required property string amount
    required property int tone
    required property string badge
    required property int adjust
    required property string removal
    required property bool opens
    required property bool isOpen
    required property bool isPart
    implicitHeight: isPart ? 20 : 26
    PushButton {
        id: opener
        anchors.fill: parent
        visible: line.opens
        text: line.isOpen ? "Hide taxes" : "Show taxes"
        onClicked: line.cart.toggleTaxes()
        FocusRing { shown: opener.visualFocus; inside: true }
    }
    RowLayout {
        anchors { fill: parent; leftMargin: line.isPart ? Space.medium : 0 }
        spacing: Space.small
        Label {
            Layout.fillWidth: true
            Layout.maximumWidth: Math.ceil(implicitWidth)
            text: line.label
            font: line.isPart ? Type.caption : Type.body
            color: WinPalette.textSecondary
        }
        WinBadge {
            visible: text !== ""
            text: line.badge
            tone: Tint.Success
        }
        IconButton {
            visible: line.removal !== ""
            Layout.preferredWidth: 24
            Layout.preferredHeight: 24
            icon.name: Icons.close
            icon.width: 12
            color: WinPalette.textSecondary
            text: line.removal
            onClicked: line.cart.removeAdjust(line.adjust)
        }
        Icon {
            visible: line.opens
            size: 12
            name: line.isOpen ? Icons.chevronUp : Icons.chevronDown
            color: WinPalette.textSecondary
        }
        Item { Layout.fillWidth: true }
        Label {
            text: line.amount
            font: line.isPart ? Type.caption : Type.body
            color: line.tone === Tint.Danger ? WinPalette.dangerInk : line.tone === Tint.Success ? WinPalette.accentText
                                                                       : line.isPart ? WinPalette.textSecondary : WinPalette.text
        }
    }
}
