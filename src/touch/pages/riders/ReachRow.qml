pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// How a rider gets to somebody: the way there first. What has no target stays in its place and is faint.
Row {
    id: row
    required property bool hasPlace
    required property bool hasPhone
    property bool leads: false               // the way there is what comes next
    signal wanted(string way)
    width: parent?.width ?? 0
    spacing: Space.small
    Repeater {
        model: [{way: "navigate", text: "Navigate", icon: Icons.navigate}, {way: "call", text: "Call", icon: Icons.phone},
                {way: "chat", text: "WhatsApp", icon: Icons.chat}, {way: "map", text: "Map", icon: Icons.map}]
        PictureButton {
            id: way
            required property var modelData
            required property int index
            readonly property bool first: index === 0 && row.leads
            width: (row.width - 3 * row.spacing) / 4
            height: 64
            enabled: index % 3 === 0 ? row.hasPlace : row.hasPhone
            icon.name: modelData.icon
            text: modelData.text
            background: Rectangle {
                radius: 8
                color: way.first ? Colors.brandSoft : way.down || way.hovered ? Colors.fill : Colors.raised
                border.width: way.first ? 0 : 1
                border.color: Colors.line
            }
            onClicked: row.wanted(modelData.way)
        }
    }
}
