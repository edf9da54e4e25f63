import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// The program with one of its outermost pages open:  OuterWindow { page: WinSignInPage {} }
T.ApplicationWindow {
    id: window
    required property Item page
    property bool varies: false          // codes or seconds, which are others each time: nobody needs to know that they changed
    visible: true
    color: WinPalette.windowBackground
    WinChrome {
        anchors.fill: parent
        window: window
        navigator: pages
        T.StackView {
            id: pages
            anchors.fill: parent
            focus: true
            initialItem: window.page
        }
    }
}
