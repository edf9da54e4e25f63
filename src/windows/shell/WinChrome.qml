import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// The frame that the program draws around its pages: the title bar, a hairline and edges to drag.
Item {
    id: chrome
    required property Window window
    required property T.StackView navigator      // the outermost pages
    default property alias content: pages.data
    readonly property bool windowed: chrome.window.visibility === Window.Windowed
    WinTitleBar {
        id: titleBar
        width: parent.width
        window: chrome.window
        navigator: chrome.navigator
    }
    Item {
        id: pages
        anchors { fill: parent; topMargin: titleBar.height }
    }
    Rectangle {
        anchors.fill: parent
        visible: chrome.windowed
        color: "transparent"
        border.width: 1
        border.color: WinPalette.strokeStrong
    }
    ResizeEdges {
        anchors.fill: parent
        visible: chrome.windowed
        window: chrome.window
    }
}
