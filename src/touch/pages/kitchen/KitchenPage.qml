pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// What the kitchen has to make, ticket by ticket.
Page {
    id: page
    required property string restaurantId
    property HomeController home: null       // where this is all that somebody sees
    property KitchenController board: KitchenController { restaurantId: page.restaurantId }
    property StaffController staff: StaffController { restaurantId: page.restaurantId }
    property var picks: ({})                 // ticket id to the ids of its picked lines
    readonly property bool wide: width >= Fit.expanded
    readonly property int columns: Fit.columns(6, tickets.width - 32, 290, 12)
    readonly property bool listed: columns === 1 && width < Fit.medium
    title: "Kitchen display"
    subtitle: board.place
    first: home !== null
    tinted: true
    ruled: false
    coversNavigation: true
    widest: 10000
    actions: [
        IconButton {
            icon.name: Icons.sort
            text: page.board.newestFirst ? "Newest first" : "Longest wait first"
            onClicked: page.board.newestFirst = !page.board.newestFirst
        },
        IconButton {
            icon.name: Icons.list
            text: "All day: what is left to make"
            onClicked: {
                if (page.wide)
                    page.board.showsAllDay = !page.board.showsAllDay
                else
                    allDay.open()
            }
        },
        IconButton {
            icon.name: Icons.more
            text: "More"
            onClicked: more.open()
            Menu {
                id: more
                options: Array.of({value: "counter", text: "Takeaway and delivery orders", checked: page.board.counterShown})
                    .concat(page.board.isOwner ? [{value: "device", text: "Add a KDS device", icon: Icons.devices}] : [])
                    .concat((page.home?.restaurants.length ?? 0) > 1 ? [{value: "switch", text: "Switch restaurant", icon: Icons.switcher}] : [])
                    .concat(page.home ? [{value: "notices", text: "Notifications", icon: Icons.notifications}, {value: "leave", text: "Sign out", icon: Icons.signOut}] : [])
                onPicked: value => {
                    if (value === "counter")
                        page.board.counterShown = !page.board.counterShown
                    else if (value === "device")
                        page.staff.add(true)
                    else if (value === "switch")
                        Routes.ask("RestaurantSheet", {home: page.home}, null)
                    else if (value === "notices")
                        Navigation.push("NotificationsPage", {restaurantId: page.restaurantId})
                    else
                        page.home.signOut()
                }
            }
        }
    ]
    Rectangle {
        id: head
        width: parent.width
        height: tabs.height + stats.height + 34
        color: Colors.surface
        StageTabs {
            id: tabs
            x: Space.large
            y: 4
            width: parent.width - 2 * x
            counts: Array.from(page.board.stages).map(stage => stage.count)
            selected: page.board.stage
            onChanged: stage => {
                page.picks = {}
                page.board.stage = stage
            }
        }
        KitchenStats {
            id: stats
            y: tabs.height + 18
            width: parent.width
            board: page.board
        }
        Divider { anchors.bottom: parent.bottom; color: Colors.line }
    }
    ScrollPane {
        id: tickets
        anchors { top: head.bottom; bottom: cutOff.top }
        width: parent.width - side.width
        above: page.listed ? 8 : Space.large
        below: 84
        readonly property real unseen: contentHeight - contentY - height       // below what shows
        onUnseenChanged: settling.start()
        Timer {
            id: settling
            interval: 1
            onTriggered: {
                tickets.layOut()             // until then its end seems near
                if (tickets.visible && tickets.unseen < tickets.height)
                    page.board.showMore(page.board.stage)
            }
        }
        TicketColumns {
            x: page.listed ? 0 : Space.large
            width: tickets.width - 2 * x
            board: page.board
            picks: page.picks
            columns: page.columns
            listed: page.listed
            onPicked: (ticketId, lineIds) => page.picks = Object.assign({}, page.picks, {[ticketId]: lineIds})
        }
    }
    EmptyState {
        readonly property var words: [["No new orders", "New KOTs appear here as they are sent."],
                                      ["Nothing cooking", "Slide a new order to start cooking it."],
                                      ["Nothing waiting to go out", "Items marked ready wait here until a waiter serves them."],
                                      ["Nothing served yet", "Served items stay here until the table is billed."]][page.board.stage]
        y: head.height + (tickets.height - height) / 3
        width: tickets.width
        visible: page.board.ready && page.board.tickets.length === 0
        icon: [Icons.receipt, Icons.cooking, Icons.ready, Icons.check][page.board.stage]
        title: words[0]
        message: words[1]
    }
    Rectangle {
        id: side
        anchors { top: head.bottom; right: parent.right; bottom: cutOff.top }
        width: visible ? 280 : 0
        visible: page.wide && page.board.showsAllDay
        color: Colors.surface
        Divider { width: 1; height: parent.height; color: Colors.line }
        ScrollPane {
            anchors.fill: parent
            AllDayList { dishes: page.board.allDay }
        }
    }
    Notice {                                 // at the foot, so that no ticket moves away from the finger
        id: cutOff
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: visible ? Space.medium : 0 }
        visible: text !== ""
        height: visible ? implicitHeight : 0
        tone: Tint.Danger
        iconName: Icons.offline
        text: page.board.cutOff
    }
    UndoBar { anchors.bottomMargin: 12 + (cutOff.visible ? cutOff.height + 12 : 0); text: page.board.undoText; onUndone: page.board.undo() }
    Sheet {
        id: allDay
        padded: false
        AllDayList { dishes: page.board.allDay }
    }
}
