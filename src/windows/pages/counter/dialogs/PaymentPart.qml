import QtQuick
import Tillora.Kit
import Tillora.Windows

// What one method takes of a split payment.
Item {
    id: part
    required property string icon
    required property string label
    required property string symbol
    required property bool canTakeRest
    required property string text
    readonly property alias field: amount
    signal changed(string text)
    signal restWanted()
    signal submitted()
    implicitHeight: amount.height
    Icon {
        id: picture
        anchors.verticalCenter: parent.verticalCenter
        name: part.icon
        color: WinPalette.textSecondary
    }
    Label {
        anchors { left: picture.right; leftMargin: 10; right: rest.left; rightMargin: 10; verticalCenter: parent.verticalCenter }
        text: part.label
        Accessible.ignored: true
    }
    LinkButton {
        id: rest
        anchors { right: amount.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        visible: part.canTakeRest
        text: "Rest here"
        onClicked: {
            part.restWanted()
            amount.forceActiveFocus(Qt.OtherFocusReason)      // the button goes, and the next Enter pays
        }
    }
    AmountField {
        id: amount
        anchors.right: parent.right
        width: 170
        label: part.label
        prefix: part.symbol
        horizontalAlignment: Text.AlignRight
        text: part.text
        onChanged: text => part.changed(text)
        onAccepted: part.submitted()
    }
}
