import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Touch

// What the PIN does or guards: a symbol, its name, help, and a switch or an arrow where it can be changed.
T.AbstractButton {
    id: row
    property string iconName
    property string help
    property bool switches: false
    property bool value: false
    property bool leads: false
    signal changed(bool value)
    implicitWidth: parent?.width ?? 0
    implicitHeight: Math.max(56, words.height + 24)
    focusPolicy: leads ? Qt.StrongFocus : Qt.NoFocus
    Accessible.ignored: !leads
    Accessible.name: text
    onClicked: if (switches) changed(!value)
    background: Rectangle { color: row.leads && (row.down || row.hovered) ? Colors.fill : "transparent" }
    Icon {
        x: 14
        anchors.verticalCenter: parent.verticalCenter
        name: row.iconName
        size: 19
        color: Colors.muted
    }
    Column {
        id: words
        x: 47
        width: end.x - x - Space.medium
        anchors.verticalCenter: parent.verticalCenter
        Label { width: parent.width; wrapMode: Text.Wrap; text: row.text; Accessible.ignored: row.leads }
        Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: row.help }
    }
    Row {
        id: end
        anchors { right: parent.right; rightMargin: row.switches ? 8 : 14; verticalCenter: parent.verticalCenter }
        Switch { visible: row.switches; label: row.text; value: row.value; onChanged: value => row.changed(value) }
        Icon { visible: row.leads; name: Icons.chevronRight; size: 18; color: Colors.quiet }
    }
    FocusRing { shown: row.visualFocus; inside: true }
}
