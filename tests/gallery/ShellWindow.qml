import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// The program with one of its places open:  ShellWindow { place: "menu" }  or  ShellWindow { setting: "restaurant"; tab: 2 }
T.ApplicationWindow {
    id: window
    property string place
    property string setting
    property int tab: 0                  // of its page
    property bool varies: false          // codes or seconds, which are others each time: nobody needs to know that they changed
    property list<string> steps          // what a person does then: ["click New dish", "fill Name: Paneer tikka", "press F8"]
    property list<string> warnings       // that stay
    property string news                 // of something that went wrong just now
    signal opened(WinSettingsScaffold page)
    signal shown(var page)               // that of the place, at each width of the window
    readonly property var page: place !== "" && shell.controller.current === place ? WinShellScope.page : null
    onPageChanged: Qt.callLater(tell)
    onWidthChanged: Qt.callLater(tell)       // once the page has its new width
    function tell(): void { if (page) shown(page) }
    visible: true
    color: WinPalette.windowBackground
    Component.onCompleted: {
        if (setting !== "")
            shell.controller.openSetting(setting)
        else if (place !== "")
            shell.controller.go(place)
    }
    Timer {                              // once its pages are there
        running: window.setting !== ""
        interval: 0
        onTriggered: {
            const page = window.settingsIn(shell)
            if (page) {                  // some are drawn in their own way
                page.tab = window.tab
                window.opened(page)
            }
        }
    }
    function settingsIn(item: Item): WinSettingsScaffold {
        let found = item as WinSettingsScaffold
        for (let i = 0; i < item.children.length && !found; ++i)
            found = settingsIn(item.children[i])
        return found
    }
    WinChrome {
        anchors.fill: parent
        window: window
        navigator: pages
        T.StackView {
            id: pages
            anchors.fill: parent
            initialItem: WinShell { id: shell }
            Component.onCompleted: Navigation.host = pages
        }
    }
}
