import QtQuick
import Tillora.Kit
import Tillora.Windows

// One page of settings: title, actions and tabs stay, the groups below them scroll.
Item {
    id: page
    required property string title
    property alias actions: header.actions
    property var tabs: []                // their names
    property int tab: 0
    property int maxWidth: 1040
    property alias scrolled: body.contentY             // for what stays in sight
    readonly property real inSight: body.height
    default property alias groups: body.content
    signal tabChosen(int index)

    function goTo(control: Item): void {               // which may have become visible only now
        control.forceActiveFocus(Qt.TabFocusReason)
        arrival.control = control
    }
    Connections {
        id: arrival
        property Item control
        target: control ? page.Window.window : null
        function onFrameSwapped(): void {              // the page is laid out
            body.reveal(arrival.control)
            arrival.control = null
        }
    }
    WinPageHeader {
        id: header
        x: 32
        y: 24
        width: Math.min(page.maxWidth, page.width - 64)
        title: page.title
    }
    WinTabs {
        id: strip
        anchors { left: header.left; leftMargin: -12; top: header.bottom; topMargin: Space.small }     // the first name stands below the title
        width: header.width
        visible: page.tabs.length > 0
        inHead: true
        tabs: page.tabs.map((text, value) => ({value, text}))
        selected: page.tab
        onChanged: index => {
            body.contentY = 0
            page.tabChosen(index)
        }
    }
    ScrollPane {
        id: body
        anchors { top: strip.visible ? strip.bottom : header.bottom; bottom: parent.bottom; left: parent.left; right: parent.right }
        margin: 32
        above: Space.medium
        below: 40
        maximumWidth: page.maxWidth
    }
}
