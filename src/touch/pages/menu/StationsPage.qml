import QtQuick
import Tillora.Kit
import Tillora.Touch

// The stations of the kitchen.
Page {
    id: page
    required property string restaurantId
    title: "Stations"
    StationsList {
        id: list
        anchors { fill: parent; bottomMargin: foot.height }
        above: Space.small
        restaurantId: page.restaurantId
    }
    ActionBar {
        id: foot
        visible: list.controller.canEdit
        Button {
            width: parent.width
            main: true
            icon.name: Icons.add
            text: "Add station"
            onClicked: list.open("")
        }
    }
}
