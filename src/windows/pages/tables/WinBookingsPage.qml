pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Guests who have booked or wait for a table, and the form of one beside them.
FocusScope {
    id: page
    required property string restaurantId
    readonly property alias pages: both
    property BookingsController bookings: BookingsController { restaurantId: page.restaurantId }
    function edit(bookingId: string): void {
        both.open("WinBookingForm", {restaurantId, bookingId, waitlist: bookings.waitlist, newDay: bookingId === "" ? bookings.newDay : 0})
    }

    ListAndForm {
        id: both
        anchors.fill: parent
        focus: true
        beside: width >= 1100
        formWidth: 420
        onFinished: view => { if (typeof view === "number") page.bookings.view = view }      // where it stands now
        CardList {
            id: list
            anchors { fill: parent; leftMargin: Space.page; rightMargin: Space.page }
            model: page.bookings.rows
            above: Column {
                width: parent?.width ?? 0
                topPadding: Space.page
                bottomPadding: Space.medium + Space.tiny
                spacing: Space.medium
                WinPageHeader {
                    width: parent.width
                    title: "Bookings"
                    subtitle: page.bookings.expected
                    Button {
                        visible: page.bookings.canAdd
                        main: true
                        icon.name: Icons.add
                        text: page.bookings.addLabel
                        onClicked: page.edit("")
                    }
                }
                WinTabs {
                    tabs: page.bookings.views
                    selected: page.bookings.view
                    onChanged: value => page.bookings.view = value
                }
                WinEmpty {
                    width: parent.width
                    visible: list.count === 0
                    framed: true
                    icon: Icons.bookings
                    title: page.bookings.emptyTitle
                    message: page.bookings.emptyText
                    action: page.bookings.canAdd ? page.bookings.addLabel : ""
                    onActed: page.edit("")
                }
            }
            delegate: BookingEntry {
                id: entry
                selected: both.shown?.bookingId === bookingId
                knownDay: ["Today", "Tomorrow"][page.bookings.view] ?? ""
                seats: page.bookings.canAdd && (page.bookings.view === 0 || page.bookings.waitlist)
                onSeated: page.bookings.run("seat", bookingId)
                onClicked: menu.ask(entry, Qt.point(pressX, pressY))
                onMenuWanted: at => menu.ask(entry, at)
            }
        }
    }
    BookingMenu {
        id: menu
        bookings: page.bookings
        onPicked: (action, bookingId) => {
            if (action === "edit")
                page.edit(bookingId)
            else
                page.bookings.run(action, bookingId)
        }
    }
}
