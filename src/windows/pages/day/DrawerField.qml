import QtQuick
import Tillora.Kit
import Tillora.Windows

// An amount that is typed in the column where the others stand. What it leads to shows beside it, so that both are in sight.
Item {
    id: row
    required property string label
    required property string symbol
    property string result
    property bool tells: false           // the result is one that matters
    property color ink: WinPalette.textSecondary
    property alias text: field.text
    property alias autofocus: field.focus
    readonly property alias field: field
    signal changed(string text)
    signal submitted()
    width: parent?.width ?? 0
    implicitHeight: Math.max(field.height, words.height) + Space.small
    Column {
        id: words
        anchors.verticalCenter: parent.verticalCenter
        width: field.x - Space.medium
        Label {
            width: parent.width
            text: row.label
            font: Type.strong
            Accessible.ignored: true         // the field has this name
        }
        Label {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: row.result
            font: row.tells ? Type.strong : Type.caption
            color: row.ink
        }
    }
    AmountField {
        id: field
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        width: 152
        label: row.label
        prefix: row.symbol
        horizontalAlignment: TextInput.AlignRight
        onChanged: text => row.changed(text)
        onAccepted: row.submitted()
    }
}
