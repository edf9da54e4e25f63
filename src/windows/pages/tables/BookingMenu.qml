pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Pages
import Tillora.Windows

// What can be done with a booking. One menu serves the whole list.
Menu {
    id: menu
    required property BookingsController bookings
    property string bookingId
    readonly property var actions: Array.from(bookings.actionsFor(bookingId))
    signal picked(string action, string bookingId)
    function ask(row: BookingEntry, at: point): void {       // where the hand is
        bookingId = ""                   // its actions may be others by now
        bookingId = row.bookingId
        popup(row, Qt.point(Math.min(at.x, row.width - width), at.y))
    }
    Repeater {
        model: menu.actions
        MenuItem {
            required property var modelData
            text: modelData.text
            icon.name: modelData.icon
            danger: modelData.danger
            onTriggered: menu.picked(modelData.value, menu.bookingId)
        }
    }
}
