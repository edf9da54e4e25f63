import QtQuick
import Tillora.Kit
import Tillora.Windows

// The stations of the kitchen, among the settings.
WinSettingsScaffold {
    id: page
    required property string restaurantId
    title: "Stations"
    actions: Button {
        visible: list.controller.canEdit
        main: true
        icon.name: Icons.add
        text: "Add station"
        onClicked: list.open("")
    }
    WinStationsList {
        id: list
        restaurantId: page.restaurantId
    }
}
