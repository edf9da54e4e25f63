import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One fact about an entry of an account; some are copied by a tap.
Pressable {
    id: row
    required property var modelData          // {label, value, bold, copied}
    implicitWidth: parent?.width ?? 0
    implicitHeight: Math.max(Size.target, Math.max(name.height, value.height) + 20)
    enabled: modelData.copied
    text: modelData.label
    Accessible.description: modelData.value
    onClicked: Clipboard.copy(row, modelData.label, modelData.value)
    background: Rectangle { color: row.down ? Colors.fill : "transparent" }
    Label {
        id: name
        x: 14
        anchors.verticalCenter: parent.verticalCenter
        width: 0.32 * parent.width
        wrapMode: Text.Wrap
        text: row.modelData.label
        font: Type.small
        color: Colors.muted
        Accessible.ignored: true
    }
    Label {
        id: value
        anchors { left: name.right; leftMargin: Space.small; right: parent.right; rightMargin: row.modelData.copied ? 38 : 14; verticalCenter: parent.verticalCenter }
        horizontalAlignment: Text.AlignRight
        wrapMode: Text.WrapAtWordBoundaryOrAnywhere
        text: Fit.parts(row.modelData.value)
        font: row.modelData.bold ? Type.smallStrong : Type.small
        Accessible.ignored: true
    }
    Icon {
        anchors { right: parent.right; rightMargin: 14; verticalCenter: parent.verticalCenter }
        visible: row.modelData.copied
        name: Icons.copy
        size: 16
        color: Colors.muted
    }
    FocusRing { shown: row.visualFocus; inside: true }
}
