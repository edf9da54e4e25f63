import QtQuick
import Tillora.Kit
import Tillora.Windows

// An amount that is typed in the column where the others stand.
Item {
    id: row
    required property string label
    required property string symbol
    property alias text: field.text
    property alias autofocus: field.focus
    signal changed(string text)
    width: parent?.width ?? 0
    implicitHeight: field.height + Space.small
    Label {
        anchors.verticalCenter: parent.verticalCenter
        width: field.x - Space.medium
        text: row.label
        font: Type.strong
        Accessible.ignored: true         // the field has this name
    }
    AmountField {
        id: field
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        width: 152
        label: row.label
        prefix: row.symbol
        horizontalAlignment: TextInput.AlignRight
        onChanged: text => row.changed(text)
    }
}
