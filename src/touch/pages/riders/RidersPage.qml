pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Who rides for the restaurant, and how much of its cash each of them carries. The map has a view of its own: it is looked at less.
Page {
    id: page
    required property string restaurantId
    property RidersController staff: RidersController { restaurantId: page.restaurantId }
    property string view: "riders"
    readonly property bool wide: staff.hasMap && width >= Fit.expanded
    readonly property real margin: Fit.margin(width, widest)
    title: "Riders"
    tinted: true
    widest: wide ? 1200 : Fit.readable

    SegmentedTabs {
        id: tabs
        x: page.margin
        y: Space.medium
        width: parent.width - 2 * x
        visible: page.staff.hasMap && !page.wide
        plain: true
        options: [{value: "riders", text: page.staff.riders.length > 0 ? `Riders · ${page.staff.riders.length}` : "Riders"}, {value: "map", text: "Live map"}]
        selected: page.view
        onChanged: view => page.view = view
    }
    ScrollPane {
        anchors { top: tabs.visible ? tabs.bottom : parent.top; bottom: parent.bottom }
        width: parent.width
        visible: page.staff.ready
        margin: page.margin
        above: Space.medium
        below: Space.large
        Row {
            id: panes
            width: parent.width
            spacing: 20
            Column {
                id: list
                width: page.wide ? (panes.width - 20) / 2 : panes.width
                visible: !tabs.visible || page.view === "riders"
                spacing: Space.small
                SectionRule { visible: page.wide; text: "Riders"; note: page.staff.riders.length || "" }
                Repeater {
                    model: page.staff.riders.length
                    RiderCash {
                        required property int index
                        rider: page.staff.riders[index] ?? {}
                        onCashWanted: page.staff.takeCash(rider.uid)
                    }
                }
                EmptyState {
                    visible: page.staff.riders.length === 0
                    icon: Icons.delivery
                    title: "No riders yet"
                    message: "Add a rider in Staff → Add staff with the Delivery role. They join with the code on their phone."
                }
            }
            Column {
                width: page.wide ? list.width : panes.width
                visible: page.wide || (tabs.visible && page.view === "map")
                spacing: Space.small
                SectionRule { visible: page.wide; text: "Live map" }
                Repeater {
                    model: page.staff.seen.length
                    RiderTrack {
                        required property int index
                        seen: page.staff.seen[index] ?? {}
                        onMapWanted: page.staff.openMap(seen.uid)
                    }
                }
                EmptyState { visible: page.staff.whyNoneSeen !== ""; icon: Icons.map; title: "Nobody on the map"; message: page.staff.whyNoneSeen }
            }
        }
    }
}
