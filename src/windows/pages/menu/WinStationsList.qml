pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// The stations of the kitchen; a click opens one.
Column {
    id: list
    required property string restaurantId
    readonly property StationsController controller: StationsController { restaurantId: list.restaurantId }
    width: parent?.width ?? 0
    spacing: Space.medium

    function open(stationId: string): void {         // empty: a new one
        dialog.createObject(list, {restaurantId: restaurantId, stationId})
    }

    Component { id: dialog; WinStationDialog {} }
    Label {
        width: parent.width
        wrapMode: Text.Wrap
        text: "Kitchens and counters that get KOTs, like Main Kitchen, Bar or Chinese. Each category sends its items to one station."
        color: WinPalette.textSecondary
    }
    RowsCard {
        Repeater {
            model: list.controller.stations
            RecordRow {
                required property string stationId
                required property string name
                required property string count
                required property bool usual
                title: name
                detail: count
                badge: usual ? "Default" : ""
                opens: list.controller.canEdit
                onClicked: if (list.controller.canEdit) list.open(stationId)
                lead: WinThumb { size: 36; icon: Icons.kitchen; tone: Tint.Neutral }
            }
        }
    }
}
