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
        function topmostAt(x: real, y: real): Item {         // as it is drawn: a notice lies over dialogs that have come after it
            const there = Array.from(dialogs.children).filter(item => item.visible && item.contains(dialogs.mapToItem(item, x, y)))
            return there.reduce((top, item) => item.z >= (top?.z ?? item.z) ? item : top, null)
        }
        MouseArea {                              // the whole bar drags the window, but for what a high dialog covers
            width: parent.width
            height: titleBar.height
            visible: OpenDialogs.count > 0
            onPressed: mouse => mouse.accepted = frame.topmostAt(mouse.x, mouse.y) instanceof Dimmer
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
