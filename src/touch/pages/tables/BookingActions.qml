pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What can be done with a booking.
Sheet {
    id: sheet
    required property BookingsController bookings
    property string bookingId
    signal picked(string action, string bookingId)
    title: bookings.headOf(bookingId)
    subtitle: bookings.noteOf(bookingId)
    function ask(booking: string): void {
        bookingId = ""                   // its actions may be others by now
        bookingId = booking
        open()
    }
    Column {
        width: parent.width
        Repeater {
            model: sheet.bookings.actionsFor(sheet.bookingId)
            Pressable {
                id: action
                required property var modelData
                readonly property color ink: modelData.danger ? Colors.danger : Colors.ink
                width: parent?.width ?? 0
                implicitHeight: Math.max(52, words.implicitHeight + 20)
                text: modelData.text
                background: Rectangle { color: action.down || action.hovered ? Colors.fill : "transparent" }
                onClicked: {
                    sheet.accept()
                    sheet.picked(modelData.value, sheet.bookingId)
                }
                Icon { id: picture; anchors.verticalCenter: parent.verticalCenter; name: action.modelData.icon; color: action.ink }
                Label { id: words; x: 40; width: parent.width - x; height: parent.height; wrapMode: Text.Wrap; text: action.text; color: action.ink; Accessible.ignored: true }
                FocusRing { shown: action.visualFocus; inside: true }
            }
        }
    }
}
