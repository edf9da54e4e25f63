import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// A table that can be chosen, with what goes on there.
Pressable {
    id: tile
    required property string name
    required property var table              // {text, look, allowed}
    readonly property int look: table?.look ?? TableForm.Free
    readonly property bool chosen: look === TableForm.Chosen
    readonly property color ink: chosen ? "white" : look === TableForm.Running ? Colors.danger : Colors.ink
    implicitHeight: words.height + 20
    enabled: table?.allowed ?? false
    opacity: enabled ? 1 : 0.4
    text: `${name}, ${table?.text ?? ""}`
    background: Rectangle {
        radius: Size.radius
        color: tile.chosen ? Colors.action : tile.down || tile.hovered ? Colors.fill : Colors.raised
        border.width: tile.look === TableForm.Running ? 1.5 : 1
        border.color: tile.chosen ? Colors.action : tile.look === TableForm.Running ? Colors.danger : Colors.line
    }
    Column {
        id: words
        x: 4
        width: parent.width - 8
        anchors.verticalCenter: parent.verticalCenter
        Label {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: 12
            text: tile.name
            font: Type.strong
            color: tile.ink
            Accessible.ignored: true
        }
        Caption {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            text: tile.table?.text ?? ""
            color: tile.chosen ? "white" : tile.look === TableForm.Running ? Colors.danger : Colors.muted
            Accessible.ignored: true
        }
    }
    FocusRing { shown: tile.visualFocus }
}
