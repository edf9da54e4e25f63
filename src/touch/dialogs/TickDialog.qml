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
            x: Space.tiny                        // below the sheet's title
            width: (parent?.width ?? 0) - 2 * x
            text: modelData.text
            detail: modelData.trailing
            leads: false
            Accessible.role: Accessible.CheckBox
            Accessible.checked: ticked
            onClicked: dialog.ticked = dialog.ticked.map((on, other) => other === index ? !on : on)
            TickMark { anchors.verticalCenter: parent?.verticalCenter; ticked: row.ticked }
        }
    }
}
