import QtQuick
import QtQuick.Templates as T
import Tillora.Touch

// A phone or tablet that shows controls of the kit.
T.ApplicationWindow {
    id: window
    property real textScale: 1
    default property alias content: room.data
    visible: true
    color: Colors.surface
    Component.onCompleted: Type.scale = textScale
    Item { id: room; anchors.fill: parent }
}
