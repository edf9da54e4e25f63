import QtQuick
import Tillora.Kit
import Tillora.Windows

// One item of a count: what should be there, and what is. The difference stands behind its name as soon as it is known.
FocusScope {
    id: row
    required property string name
    required property string expected
    required property string unit
    required property string counted
    required property string difference
    required property int sign               // of the difference
    property bool last: false
    signal changed(string text)
    signal moved(int by)                     // to the next field, or the one before
    width: ListView.view?.width ?? 0
    implicitHeight: 44
    function enter(): void { box.forceActiveFocus(Qt.TabFocusReason) }
    Rectangle { anchors.fill: parent; color: box.activeFocus ? WinPalette.hover : "transparent" }
    Label {
        id: title
        x: Space.medium
        width: Math.min(implicitWidth, (change.text === "" ? should.x : change.x) - x - Space.medium)
        anchors.verticalCenter: parent.verticalCenter
        text: row.name
        font: Type.strong
    }
    Caption {
        id: change
        anchors { right: parent.right; rightMargin: 276; verticalCenter: parent.verticalCenter }         // all end below each other
        text: row.difference
        font: row.sign === 0 ? Type.caption : Type.captionStrong
        color: row.sign > 0 ? WinPalette.accentText : row.sign < 0 ? WinPalette.dangerInk : WinPalette.textSecondary
    }
    WinQuantity {
        id: should
        anchors { right: box.left; rightMargin: Space.page; verticalCenter: parent.verticalCenter }
        number: row.expected
        unit: row.unit
        font: Type.body
        ink: WinPalette.textSecondary
    }
    AmountField {
        id: box
        anchors { right: parent.right; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        width: 140
        focus: true
        label: `Counted ${row.name}`
        horizontalAlignment: TextInput.AlignRight
        font: Type.strong
        decimals: 3
        placeholderText: "—"
        suffix: row.unit
        text: row.counted
        onChanged: text => row.changed(text)
        onAccepted: row.moved(1)
        Keys.onTabPressed: row.moved(1)
        Keys.onBacktabPressed: row.moved(-1)
        Keys.onDownPressed: row.moved(1)
        Keys.onUpPressed: row.moved(-1)
    }
    Divider { anchors.bottom: parent.bottom; width: parent.width; visible: !row.last }
}
