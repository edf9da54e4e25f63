import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Somebody who books a table, or waits for one.
WinFormFrame {
    id: page
    required property string restaurantId
    required property string bookingId
    property bool waitlist: false
    property int newDay: 0
    form: BookingForm {
        id: booking
        restaurantId: page.restaurantId
        bookingId: page.bookingId
        waitlist: page.waitlist
        newDay: page.newDay
    }
    title: booking.title
    saveLabel: booking.saveLabel
    onSubmitted: booking.save()

    WinField { field: "name"; label: "Name"; autofocus: page.bookingId === ""; maximumLength: 60 }
    WinField { field: "phone"; label: "Phone"; optional: true; help: booking.waitlist ? "To WhatsApp them when the table is ready." : "" }
    WinField { width: 160; field: "party"; label: "Guests"; maximumLength: 3; validator: Digits {} }
    FieldPair {
        visible: !booking.waitlist
        WinLabeled {
            label: "When"
            DayField { field: "day"; label: "When"; calendar: Calendar { first: booking.firstDay; last: booking.lastDay } }
        }
        WinLabeled {
            label: "Time"
            TimeField { label: "Time"; value: booking.draft.minutes; onChanged: minutes => booking.set("minutes", minutes) }
        }
    }
    WinLabeled {
        visible: !booking.waitlist
        label: "Table"
        Button {
            text: booking.draft.tableName || "Any"
            Accessible.name: `Table, ${text}`
            onClicked: booking.pickTable()
        }
    }
    WinTextBox { field: "note"; label: "Note (optional)"; placeholderText: "Birthday, high chair, window seat"; minLines: 2; maxLines: 4 }
}
