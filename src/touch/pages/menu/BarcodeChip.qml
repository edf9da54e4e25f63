import QtQuick
import Tillora.Kit
import Tillora.Touch

// A barcode, or the code of a scale's labels, with what kind it is.
Rectangle {
    id: chip
    required property string code
    property string kind
    property bool removable: false
    signal removed()
    width: Math.min(implicitWidth, parent?.width ?? implicitWidth)
    implicitWidth: row.implicitWidth + (removable ? 56 : 24)
    implicitHeight: removable ? 44 : 38
    radius: Size.radius
    color: Colors.raised
    border.color: Colors.line
    Row {
        id: row
        x: 12
        anchors.verticalCenter: parent.verticalCenter
        spacing: Space.small
        Icon { anchors.verticalCenter: parent.verticalCenter; name: Icons.barcode; size: 16; color: Colors.muted }
        Label {
            width: Math.min(implicitWidth, 220)
            text: chip.code
            font { family: Type.family; pixelSize: Type.small.pixelSize; weight: Font.Medium; letterSpacing: 0.6 }
        }
        Caption { anchors.verticalCenter: parent.verticalCenter; visible: text !== ""; text: chip.kind; font: Type.hint }
    }
    IconButton {
        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
        visible: chip.removable
        icon.name: Icons.close
        icon.width: 16
        ink: Colors.muted
        text: `Remove ${chip.code}`
        onClicked: chip.removed()
    }
}
