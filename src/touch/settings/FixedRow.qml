import QtQuick
import Tillora.Kit
import Tillora.Touch

// A fact beside the settings around it, which can't be changed there.
Item {
    id: row
    required property string text
    required property string value
    implicitWidth: parent?.width ?? 0
    implicitHeight: Math.max(58, name.height + 24, fact.height + 24)
    Label {
        id: name
        x: Space.large
        anchors.verticalCenter: parent.verticalCenter
        text: row.text
        color: Colors.inkSoft
    }
    Label {
        id: fact
        anchors { left: name.right; leftMargin: Space.large; right: parent.right; rightMargin: Space.large; verticalCenter: parent.verticalCenter }
        horizontalAlignment: Text.AlignRight
        wrapMode: Text.Wrap
        text: row.value
        color: Colors.muted
    }
}
