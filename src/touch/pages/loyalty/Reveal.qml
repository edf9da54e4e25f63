import QtQuick
import Tillora.Kit

// Settings that only count while another one is on: they come and go below it.
Item {
    id: reveal
    required property bool shown
    default property alias content: column.data
    property bool isThere: false             // it doesn't move before anybody sees it
    width: parent?.width ?? 0
    height: shown ? column.height : 0
    visible: height > 0
    clip: true
    Component.onCompleted: isThere = true
    Behavior on height { enabled: reveal.isThere && !Motion.reduced; NumberAnimation { duration: 280; easing.type: Easing.OutCubic } }
    Column {
        id: column
        width: parent.width
        spacing: 14
        opacity: reveal.shown ? 1 : 0
        Behavior on opacity { enabled: reveal.isThere && !Motion.reduced; NumberAnimation { duration: 220 } }
    }
}
