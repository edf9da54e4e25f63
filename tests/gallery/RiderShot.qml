import QtQuick.Templates as T
import Tillora.Touch

// What somebody has on their phone who delivers, and does nothing else. In a shot whose first line is "// As a rider".
T.ApplicationWindow {
    id: window
    property real textScale: 1
    property bool low: true                  // drawn on a phone of 360 × 740, too
    property bool varies: false
    property list<string> steps
    visible: true
    color: Colors.surface
    TouchFrame { anchors.fill: parent; first: Component { Shell {} } }
    Component.onCompleted: Type.scale = textScale
}
