import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// The till's window: the splash, then signing in, setting up or the shell.
T.ApplicationWindow {
    id: window
    flags: Qt.Window | Qt.FramelessWindowHint
    width: 1280
    height: 720
    minimumWidth: 1024
    minimumHeight: 640
    color: WinPalette.windowBackground
    title: "Tillora"
    WinChrome {
        anchors.fill: parent
        window: window
        navigator: navigator
        T.StackView {
            id: navigator
            anchors.fill: parent
            focus: true
            initialItem: Component { SplashScreen {} }
            popExit: Transition {}                         // without any, Qt keeps the pages that were left
            Component.onCompleted: Navigation.host = navigator
        }
    }
    Connections {
        target: Navigation
        function onPushed(page: url, properties: var): void { navigator.push(page, properties, T.StackView.Immediate) }
        function onWentFresh(page: url): void { navigator.replace(null, page, T.StackView.Immediate) }
        function onPopped(): void { navigator.pop(T.StackView.Immediate) }
    }
    UpdateCard {
        anchors { right: parent.right; bottom: parent.bottom; margins: Space.large }
        visible: newer.offered
        update: newer
    }
    LockLayer {}
    UpdateGate { update: newer }
    ProgramUpdate { id: newer }
    Shortcut {
        sequence: "F11"
        autoRepeat: false
        onActivated: WinFrame.toggleFullScreen(window)
    }
}
