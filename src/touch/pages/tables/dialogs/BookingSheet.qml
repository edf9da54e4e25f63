import QtQuick
import Tillora.Kit
import Tillora.Pages as Pages
import Tillora.Touch

// Somebody who books a table, or waits for one.
FormSheet {
    id: sheet
    required property string restaurantId
    required property string bookingId
    property bool waitlist: false
    property int newDay: 0
    form: Pages.BookingForm { id: booking; restaurantId: sheet.restaurantId; bookingId: sheet.bookingId; waitlist: sheet.waitlist; newDay: sheet.newDay }
    title: booking.title
    saveLabel: booking.saveLabel
    Connections {
        target: booking
        function onDayPicked(day: int): void {
            Routes.ask("TimeSheet", {title: "When", minutes: booking.draft.minutes}, minutes => booking.setTime(day, minutes))
        }
    }
    Column {
        width: parent.width
        spacing: Space.medium
        FormText { field: "name"; label: "Name"; autofocus: sheet.bookingId === ""; maximumLength: 60 }
        FormText { field: "phone"; label: "Phone"; optional: true; hints: Qt.ImhDialableCharactersOnly; help: booking.waitlist ? "To WhatsApp them when the table is ready." : "" }
        FormText { field: "party"; label: "Guests"; hints: Qt.ImhDigitsOnly; maximumLength: 3 }
        Box {
            visible: !booking.waitlist
            ValueRow { text: "When"; value: booking.when; onClicked: booking.pickDay() }
            ValueRow { text: "Table"; value: booking.draft.tableName; detail: "Any"; onClicked: booking.pickTable() }
        }
        FormText { field: "note"; label: "Note"; optional: true; placeholderText: "Birthday, high chair, window seat" }
    }
}
