import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// The frame that the program draws around its pages: the title bar, a hairline and edges to drag. It can be used while a
// dialog waits for an answer.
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
    Item {
        id: frame
        readonly property Item dialogs: T.Overlay.overlay
        parent: dialogs?.parent ?? chrome
        z: dialogs ? dialogs.z + 1 : 1
        anchors.fill: parent
        MouseArea {                              // the whole bar drags the window, but for what a high dialog covers
            width: parent.width
            height: titleBar.height
            visible: OpenDialogs.count > 0
            onPressed: mouse => mouse.accepted = frame.dialogs.childAt(mouse.x, mouse.y) instanceof Dimmer
            onPositionChanged: chrome.window.startSystemMove()
            onDoubleClicked: WinFrame.toggleMaximised(chrome.window)
        }
        WindowButtons {
            anchors.right: parent.right
            window: chrome.window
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
}
