pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Any number of a list. The answer is their places in it.
Sheet {
    id: dialog
    required property var items              // [{text, trailing, ticked}]
    property var ticked: items.map(item => item.ticked)
    signal answered(var indexes)
    padded: false
    onConfirmed: {
        answered(ticked.map((on, index) => on ? index : -1).filter(index => index >= 0))
        accept()
    }
    Repeater {
        model: dialog.items
        Entry {
            id: row
            required property var modelData
            required property int index
            readonly property bool ticked: dialog.ticked[index]
            text: modelData.text
            detail: modelData.trailing
            leads: false
            Accessible.role: Accessible.CheckBox
            Accessible.checked: ticked
            onClicked: dialog.ticked = dialog.ticked.map((on, other) => other === index ? !on : on)
            Rectangle {
                anchors.verticalCenter: parent?.verticalCenter
                implicitWidth: 22
                implicitHeight: 22
                radius: 4
                color: row.ticked ? Colors.focus : "transparent"
                border.width: 2
                border.color: row.ticked ? Colors.focus : Colors.edge
                Icon {
                    anchors.centerIn: parent
                    visible: row.ticked
                    name: Icons.check
                    size: 16
                    color: "white"
                }
            }
        }
    }
}
