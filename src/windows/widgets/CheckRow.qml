import QtQuick
import Tillora.Kit
import Tillora.Windows

// One of several things that can be ticked, as wide as its list. Space ticks it, so that Enter is free for whatever is done with them.
// The page keeps the value: it gives `value` and listens to changed.
WinRow {
    id: row
    property string trailing
    property bool value: false
    signal changed(bool value)
    width: parent?.width ?? 0
    label: text
    Accessible.role: Accessible.CheckBox
    Accessible.checkable: true
    Accessible.checked: value
    onClicked: changed(!value)

    function press(event: KeyEvent): void { event.accepted = false }      // Enter

    CheckMark {
        id: mark
        anchors.verticalCenter: parent.verticalCenter
        checked: row.value
    }
    Label {
        anchors { left: mark.right; leftMargin: Space.medium; right: note.left; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
        text: row.text
        Accessible.ignored: true
    }
    Caption {
        id: note
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        text: row.trailing
    }
}
