pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// When the restaurant is open, day by day.
SettingsCard {
    id: card
    required property RestaurantSettingsController controller
    title: "Opening hours"
    help: controller.hoursSummary
    Column {
        width: parent.width
        spacing: Space.small
        Repeater {
            model: 7                         // fixed, so that a changed time moves nothing
            DayCard {
                required property int index
                controller: card.controller
                day: card.controller.days[index]
            }
        }
    }
    Button {
        width: parent.width
        icon.name: Icons.copy
        text: "Copy Monday to all"
        onClicked: card.controller.copyMonday()
    }
}
