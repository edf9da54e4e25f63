pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// The hours of each day of the week.
WinExpanderTile {
    id: hours
    required property RestaurantSettingsController controller
    icon.name: Icons.clock
    title: "Opening hours"
    subtitle: controller.hoursSummary
    open: true
    trailing: Button {
        text: "Copy Monday to all"
        onClicked: hours.controller.copyMonday()
    }
    Repeater {
        model: 7                         // fixed, so that a changed time doesn't cost the focus
        WinSettingTile {
            id: row
            required property int index
            readonly property var day: hours.controller.days[index]
            compact: true
            nested: true
            title: day.name
            subtitle: day.open ? "Open" : "Closed"
            trailing: [
                TimeField {
                    visible: row.day.open
                    label: `${row.day.name} opens`
                    hours24: hours.controller.hours24
                    value: row.day.opens
                    onChanged: minutes => hours.controller.setOpens(row.day.day, minutes)
                },
                Label {
                    anchors.verticalCenter: parent?.verticalCenter
                    visible: row.day.open
                    text: "to"
                },
                TimeField {
                    visible: row.day.open
                    label: `${row.day.name} closes`
                    hours24: hours.controller.hours24
                    value: row.day.closes
                    onChanged: minutes => hours.controller.setCloses(row.day.day, minutes)
                },
                WinToggle {
                    anchors.verticalCenter: parent?.verticalCenter
                    label: `${row.day.name} open`
                    textOn: "Open"
                    textOff: "Closed"
                    value: row.day.open
                    onChanged: open => hours.controller.setOpen(row.day.day, open)
                }
            ]
        }
    }
}
