import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Goes from day to day and searches the bills of one. The search moves below where there is no room beside the day.
Item {
    id: bar
    required property OrdersController orders
    signal searchLeft(bool isDone)       // as that of WinFilterBar
    readonly property real rest: width - days.width - (today.visible ? today.width + Space.medium : 0) - Space.medium
    readonly property bool beside: rest >= 200
    implicitHeight: beside ? Space.control : 2 * Space.control + Space.small
    function find(): void { search.forceActiveFocus(Qt.ShortcutFocusReason) }
    Rectangle {
        id: days
        width: Math.max(240, Math.ceil(name.implicitWidth) + 24) + 2 * Space.control
        height: Space.control
        radius: 4
        color: WinPalette.card
        border.color: WinPalette.strokeStrong
        IconButton {
            icon.name: Icons.chevronLeft
            text: "Previous day"
            onClicked: bar.orders.go(-1)
        }
        PushButton {
            id: calendar
            x: Space.control
            width: parent.width - 2 * Space.control
            height: parent.height
            text: bar.orders.day
            Accessible.name: `Day, ${text}`
            onClicked: bar.orders.pickDay()
            WinIconLabel {
                id: name
                anchors.centerIn: parent
                partOfControl: true
                icon: Icons.bookings
                iconColor: WinPalette.textSecondary
                label: bar.orders.day
                font: Type.strong
            }
            background: HoverFill {
                hovered: calendar.hovered
                selected: calendar.down
            }
            FocusRing { shown: calendar.visualFocus }
        }
        IconButton {
            anchors.right: parent.right
            enabled: !bar.orders.isToday
            icon.name: Icons.chevronRight
            text: "Next day"
            onClicked: bar.orders.go(1)
        }
    }
    LinkButton {
        id: today
        anchors { left: days.right; leftMargin: Space.medium; verticalCenter: days.verticalCenter }
        visible: !bar.orders.isToday
        text: "Today"
        onClicked: bar.orders.go(0)
    }
    WinSearchBox {
        id: search
        x: bar.beside ? parent.width - width : 0
        y: bar.beside ? 0 : Space.control + Space.small
        width: bar.beside ? Math.min(260, bar.rest) : parent.width
        placeholderText: "Bill no., customer, phone"
        clearLabel: "Clear search"
        onChanged: text => bar.orders.search = text
        onAccepted: if (text !== "") bar.searchLeft(true)
        Keys.onDownPressed: bar.searchLeft(false)
    }
}
