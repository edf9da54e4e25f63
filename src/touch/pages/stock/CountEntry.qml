import QtQuick
import Tillora.Kit
import Tillora.Touch

// One item of a count: what should be there, and what is. The difference stands below its name as soon as it is known.
FocusScope {
    id: row
    required property string name
    required property string expected
    required property string unit
    required property string counted
    required property string difference
    required property int sign               // of the difference
    property real margin: Space.large
    signal changed(string text)
    signal submitted()
    implicitHeight: Math.max(68, words.height + 20)
    function enter(): void { box.forceActiveFocus(Qt.TabFocusReason) }
    Divider { x: row.margin; width: parent.width - 2 * x; anchors.bottom: parent.bottom; color: Colors.line }
    Column {
        id: words
        anchors { left: parent.left; leftMargin: row.margin; right: should.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
        Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: row.name; font: Type.strong }
        Label {
            width: parent.width
            visible: text !== ""
            text: row.difference
            font: row.sign === 0 ? Type.caption : Type.smallStrong
            color: row.sign > 0 ? Colors.brand : row.sign < 0 ? Colors.danger : Colors.muted
        }
    }
    Label {
        id: should
        anchors { right: box.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        text: `${row.expected} ${row.unit}`
        font: Type.smallText
        color: Colors.muted
    }
    TextField {
        id: box
        anchors { right: parent.right; rightMargin: row.margin; verticalCenter: parent.verticalCenter }
        width: 116
        focus: true
        label: `Counted ${row.name}`
        horizontalAlignment: TextInput.AlignRight
        placeholderText: "—"
        suffix: row.unit
        inputMethodHints: Qt.ImhFormattedNumbersOnly
        validator: NumberRule { decimals: 3 }
        EnterKey.type: Qt.EnterKeyNext
        text: row.counted
        onTextEdited: row.changed(text)
        onAccepted: row.submitted()
    }
}
