import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// What the pages for signing in show when something is wrong, or under way.
T.ApplicationWindow {
    id: window
    property bool busy: true
    visible: true
    color: WinPalette.windowBackground
    component Card: QrSignInCard {
        width: 440
        code: ""
        error: ""
        stopped: false
        busy: false
    }
    Column {
        x: 24
        y: 24
        spacing: 12
        Card { error: "No internet connection. Check your network and try again." }
        Card { stopped: true }
        Card { busy: true }
    }
    Column {
        x: 488
        y: 24
        width: 500
        spacing: 24
        InfoBar {
            width: parent.width
            tone: Tint.Warning
            message: "Your session has ended. Please sign in again."
        }
        WinCodeBoxes { value: "408213"; label: "Whole" }
        WinCodeBoxes { value: "K7M2P9"; label: "Checked"; groupAt: 3; box: Qt.size(56, 64); enabled: false }
        WinBigButton { label: "Continue"; busyLabel: "Verifying…"; busy: true }
        Rectangle {
            width: parent.width
            height: 220
            radius: 8
            color: "black"
            ScanErrorView {
                anchors.centerIn: parent
                width: parent.width - 40
                message: "No webcam found. Plug one in, open a picture of the code, or go back and type the code."
                action: "Try again"
            }
        }
    }
}
