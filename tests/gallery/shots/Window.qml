import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// The frame around the pages, with what the shell puts into its title bar.
T.ApplicationWindow {
    id: window
    visible: true
    color: WinPalette.windowBackground
    WinChrome {
        anchors.fill: parent
        window: window
        navigator: pages
        T.StackView {
            id: pages
            anchors.fill: parent
            initialItem: Rectangle {
                color: WinPalette.layer
            }
            Component.onCompleted: {
                WinTitleBarSlots.owner = pages.currentItem
                WinTitleBarSlots.centre = search
                WinTitleBarSlots.canGoBack = true
            }
        }
    }
    Component {
        id: search
        WinSearchBox { implicitWidth: 460; label: "Search pages and settings" }
    }
}
