pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Windows

// Any number of a list. The answer is their places in it.
Dialog {
    id: dialog
    required property var items          // [{text, trailing, ticked}]
    property var ticked: items.map(item => item.ticked)
    signal answered(var indexes)
    maximumWidth: 440
    onConfirmed: {
        answered(ticked.map((on, index) => on ? index : -1).filter(index => index >= 0))
        accept()
    }
    EntryList {
        width: dialog.availableWidth
        implicitHeight: Math.min(contentHeight, 400)
        focus: true
        model: dialog.items
        delegate: CheckRow {
            required property var modelData
            required property int index
            text: modelData.text
            trailing: modelData.trailing
            value: dialog.ticked[index]
            onChanged: value => dialog.ticked = dialog.ticked.map((on, other) => other === index ? value : on)
        }
    }
}
