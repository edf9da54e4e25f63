import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// In place of the reports, for who may not see them. They may have to close the day all the same.
Item {
    id: place
    required property HomeController home
    Connections {
        target: place.home
        function onClosing(day: int): void { Navigation.push("DayClosePage", {restaurantId: place.home.restaurantId, day}) }
    }
    Column {
        anchors.centerIn: parent
        width: Math.min(parent.width - 48, 400)
        spacing: Space.small
        Icon {
            anchors.horizontalCenter: parent.horizontalCenter
            name: Icons.reports
            size: 40
            color: Colors.muted
        }
        EvenText {
            text: "Reports are for the owner and managers"
            font: Type.section
        }
        EvenText {
            text: "Ask the owner if you need to see sales."
            font: Type.smallText
            color: Colors.muted
        }
        Item { width: 1; height: Space.small; visible: close.visible }
        Button {
            id: close
            anchors.horizontalCenter: parent.horizontalCenter
            visible: place.home.closesDays
            icon.name: Icons.closeDay
            text: "Close day"
            onClicked: place.home.closeDay()
        }
    }
}
