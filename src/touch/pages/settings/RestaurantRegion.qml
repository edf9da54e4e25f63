import QtQuick
import Tillora.Pages
import Tillora.Touch

// Money, and how this screen shows times and the week.
Column {
    id: part
    required property RestaurantSettingsController controller
    width: parent?.width ?? 0
    spacing: 10
    SettingsCard {
        Box {
            PickRow { field: "currency"; text: "Currency"; options: part.controller.currencies }
            FixedRow { text: "Time zone"; value: part.controller.timeZone }
            FixedRow { text: "Date format"; value: "DD/MM/YYYY" }
        }
    }
    SettingsCard {
        title: "Time format"
        help: "How opening hours show here."
        SegmentedTabs {
            options: [{value: false, text: "12-hour · 9:30 PM"}, {value: true, text: "24-hour · 21:30"}]
            selected: part.controller.hours24
            onChanged: value => part.controller.hours24 = value
        }
    }
    SettingsCard {
        title: "Week starts on"
        SegmentedTabs {
            options: [{value: 0, text: "Monday"}, {value: 6, text: "Sunday"}, {value: 5, text: "Saturday"}]
            selected: part.controller.firstDay
            onChanged: value => part.controller.firstDay = value
        }
    }
}
