import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch
import ".."

// What is pressed and chosen, in its states.
TouchCanvas {
    Page {
        anchors.fill: parent
        title: "Controls"
        ruled: true
        actions: [
            IconButton { icon.name: Icons.search; text: "Search" },
            IconButton { icon.name: Icons.notifications; count: 3; text: "Notices" },
            IconButton { icon.name: Icons.more; enabled: false; text: "More" }
        ]
        ScrollPane {
            anchors.fill: parent
            margin: Fit.margin(width)
            above: Space.large
            below: Space.large
            spacing: Space.large
            Button { width: parent.width; main: true; icon.name: Icons.check; text: "Save bill" }
            Row {
                width: parent.width
                spacing: Space.small
                Button { text: "Print"; icon.name: Icons.printer }
                Button { text: "Delete"; danger: true }
                Button { text: "Later"; quiet: true }
            }
            Row {
                width: parent.width
                spacing: Space.small
                Button { text: "Chosen"; chosen: true }
                Button { text: "Delete"; chosen: true; danger: true }
                Button { text: "Off"; chosen: true; enabled: false }
            }
            Chips {
                margin: Fit.margin(parent?.parent?.width ?? 0)
                options: [{value: 1, text: "All · 21"}, {value: 2, text: "Free · 7"}, {value: 3, text: "Running · 10"}, {value: 4, text: "Bill printed · 4"}]
                selected: 2
            }
            ChipSet {
                options: ["Mon", "Tue", "Wed", "Thu", "Fri", "Sat", "Sun"].map(day => ({value: day, text: day}))
                selected: ["Mon", "Sat"]
            }
            SegmentedTabs { options: [{value: 0, text: "Percent %"}, {value: 1, text: "Amount ₹"}]; selected: 0 }
            SegmentedTabs { plain: true; options: [{value: 0, text: "Billing"}, {value: 1, text: "Own delivery"}]; selected: 1 }
            SegmentedTabs { options: [{value: 0, text: "Nothing"}, {value: 1, text: "is chosen"}]; selected: 7 }
            Row {
                spacing: Space.large
                Stepper { text: "1"; isLast: true }
                Stepper { text: "2.5"; canMore: false }
                Switch { label: "On"; value: true }
                Switch { label: "Off" }
            }
            Row {
                spacing: Space.small
                Tag { text: "Paid" }
                Tag { text: "Ready"; tone: Tint.Success }
                Tag { text: "Due"; tone: Tint.Warning }
                Tag { text: "Late"; tone: Tint.Danger }
                CountMark { text: "12" }
                Fact { text: "1 h 5 min"; iconName: Icons.clock }
            }
            Notice { iconName: Icons.warning; text: "2 QR orders are waiting"; leads: true }
            OptionCard { iconName: Icons.chat; text: "WhatsApp"; detail: "Chat with a live agent" }
            OptionCard { exclusive: true; chosen: true; iconName: Icons.light; text: "Light"; detail: "Always light" }
            AmountPad { text: "245"; prefix: "₹" }
        }
    }
}
