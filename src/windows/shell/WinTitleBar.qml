import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// The way back, the product's name and what the shell adds. Its free parts drag the window.
Item {
    id: bar
    required property Window window
    required property T.StackView navigator
    readonly property bool shellOnTop: WinTitleBarSlots.owner !== null && WinTitleBarSlots.owner === navigator.currentItem
    readonly property bool shellCanGoBack: shellOnTop && WinTitleBarSlots.canGoBack
    implicitHeight: 48

    function goBack(): void {
        if (shellCanGoBack)
            WinTitleBarSlots.back()
        else if (!(navigator.currentItem as Item)?.mayLeave || navigator.currentItem.mayLeave())
            navigator.pop()
    }

    Shortcut {
        sequence: "Alt+Left"
        autoRepeat: false
        enabled: back.enabled
        onActivated: bar.goBack()
    }
    DragHandler {
        target: null
        onActiveChanged: if (active) bar.window.startSystemMove()
    }
    TapHandler {
        onDoubleTapped: place => {           // the second click of one in a hurry finds Back disabled
            if (!back.contains(back.mapFromItem(bar, place.position)))
                WinFrame.toggleMaximised(bar.window)
        }
    }
    RowLayout {
        anchors.fill: parent
        spacing: 0
        IconButton {
            id: back
            Layout.leftMargin: Space.tiny
            text: "Back"
            icon.name: Icons.back
            enabled: bar.shellCanGoBack || bar.navigator.depth > 1
            onClicked: bar.goBack()
        }
        Image {
            Layout.leftMargin: 6
            source: "qrc:/brand/tillora.svg"
            sourceSize { width: 18; height: 18 }
        }
        Label {
            Layout.leftMargin: 10
            text: "Tillora"
            font: Type.caption
        }
        Item {
            Layout.fillWidth: true
            Layout.fillHeight: true
            Layout.leftMargin: Space.medium
            Layout.rightMargin: Space.medium
            Loader {
                anchors.centerIn: parent
                width: Math.min(parent.width, implicitWidth)
                active: bar.shellOnTop
                sourceComponent: WinTitleBarSlots.centre
            }
        }
        Item {                           // for the window's buttons, which lie over everything
            Layout.preferredWidth: 3 * 46
        }
    }
}
