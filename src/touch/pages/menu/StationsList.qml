pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// The stations of the kitchen; a tap opens one.
ScrollPane {
    id: list
    required property string restaurantId
    readonly property StationsController controller: StationsController { restaurantId: list.restaurantId }
    margin: Fit.margin(width, 720, Space.large) - Space.large
    below: Space.large

    function open(stationId: string): void {         // empty: a new one
        Routes.ask("StationSheet", {restaurantId, stationId}, () => {})
    }

    Label {
        x: Space.large
        width: parent.width - 2 * x
        bottomPadding: Space.small
        wrapMode: Text.Wrap
        text: "Kitchens and counters that get KOTs, like Main Kitchen, Bar or Chinese. Each category sends its items to one station."
        font: Type.smallText
        color: Colors.muted
    }
    Repeater {
        model: list.controller.stations
        Entry {
            required property string stationId
            required property string name
            required property string count
            required property bool usual
            text: name
            detail: count
            tag: usual ? "Default" : ""
            iconName: Icons.kitchen
            inset: list.margin > 0
            leads: list.controller.canEdit
            onClicked: if (list.controller.canEdit) list.open(stationId)
        }
    }
}
