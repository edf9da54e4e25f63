pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Guests who have booked or wait for a table.
Page {
    id: page
    required property string restaurantId
    property BookingsController bookings: BookingsController { restaurantId: page.restaurantId }
    function edit(bookingId: string): void {
        Routes.ask("BookingSheet", {restaurantId, bookingId, waitlist: bookings.waitlist, newDay: bookingId === "" ? bookings.newDay : 0},
                   view => bookings.view = view)
    }
    title: "Bookings"
    ListView {
        id: list
        anchors { fill: parent; bottomMargin: foot.visible ? foot.height : 0; leftMargin: Fit.margin(page.width); rightMargin: anchors.leftMargin }
        model: page.bookings.rows
        spacing: Space.small
        boundsBehavior: Flickable.StopAtBounds
        topMargin: head.height
        onTopMarginChanged: if (!moving) contentY = originY - topMargin
        delegate: BookingEntry { id: entry; onClicked: actions.ask(entry.bookingId) }
        Column {
            id: head
            parent: list.contentItem
            y: list.originY - height
            width: list.width
            topPadding: Space.small
            bottomPadding: Space.medium
            spacing: Space.small
            Chips {
                margin: Fit.margin(page.width)
                options: page.bookings.views
                selected: page.bookings.view
                onChanged: view => page.bookings.view = view
            }
            Caption { visible: text !== ""; text: page.bookings.expected }
            EvenText {
                topPadding: 48
                visible: list.count === 0
                text: page.bookings.emptyText
                color: Colors.muted
            }
        }
    }
    ActionBar {
        id: foot
        visible: page.bookings.canAdd
        Button { width: parent.width; main: true; icon.name: Icons.add; text: page.bookings.addLabel; onClicked: page.edit("") }
    }
    BookingActions {
        id: actions
        bookings: page.bookings
        onPicked: (action, bookingId) => {
            if (action === "edit")
                page.edit(bookingId)
            else
                page.bookings.run(action, bookingId)
        }
    }
}
