import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Goes from day to day; the day itself opens a calendar.
Item {
    id: row
    required property OrdersController orders
    implicitWidth: parent?.width ?? 0
    implicitHeight: Size.target
    IconButton {
        x: -11
        icon.name: Icons.chevronLeft
        text: "Previous day"
        onClicked: row.orders.go(-1)
    }
    Pressable {
        id: day
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(parent.width - 2 * Size.target, words.implicitWidth + 50)
        height: parent.height
        text: "Pick a day"
        Accessible.description: words.text
        onClicked: row.orders.pickDay()
        background: Rectangle {
            radius: Size.radius
            color: day.down || day.hovered ? Colors.fill : "transparent"
        }
        Icon {
            x: 12
            anchors.verticalCenter: parent.verticalCenter
            name: Icons.bookings
            size: 18
            color: Colors.muted
        }
        FittedLabel {
            id: words
            anchors { left: parent.left; leftMargin: 38; right: parent.right; rightMargin: 12; verticalCenter: parent.verticalCenter }
            minimumPixelSize: 11
            text: row.orders.day
            font: Type.smallStrong
            Accessible.ignored: true
        }
        FocusRing { shown: day.visualFocus }
    }
    IconButton {
        x: parent.width - width + 11
        enabled: !row.orders.isToday
        icon.name: Icons.chevronRight
        text: "Next day"
        onClicked: row.orders.go(1)
    }
}
