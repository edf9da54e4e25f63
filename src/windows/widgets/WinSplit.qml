import QtQuick
import Tillora.Windows

// What a page is about and, where the window has room for both, something beside it. Where records open from a list, ListAndForm
// does more.
Item {
    id: split
    default property alias list: place.data
    property alias detail: pane.content
    property int detailWidth: 460
    property bool beside: Window.width >= 1100
    property bool detailShown: true      // there is something to show beside it
    Item {
        id: place
        width: parent.width - (pane.visible ? pane.width : 0)
        height: parent.height
    }
    WinSidePane {
        id: pane
        anchors.right: parent.right
        width: split.detailWidth
        height: parent.height
        visible: split.beside && split.detailShown
    }
}
