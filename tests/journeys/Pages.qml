import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// A page that others open over.
T.ApplicationWindow {
    id: window
    width: 900
    height: 600
    visible: true
    function open(page: string): void { pages.open(page, {restaurantId: ""}) }
    function goBack(): void { pages.goBack() }
    PageStack {
        id: pages
        anchors.fill: parent
        focus: true
        firstPage: Qt.resolvedUrl("FirstPage.qml")
    }
}
