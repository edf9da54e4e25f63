import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch
import ".."

// Sums, charts and what is said about something, with a menu open.
TouchCanvas {
    Component.onCompleted: menu.open()
    Page {
        anchors.fill: parent
        title: "Today"
        tinted: true
        actions: IconButton {
            icon.name: Icons.more
            text: "More"
            Menu {
                id: menu
                options: [{value: 0, text: "Print", icon: Icons.printer}, {value: 1, text: "By station", icon: Icons.kitchen, checked: true}, {value: 2, text: "Cancel KOT", icon: Icons.bin, danger: true}]
            }
        }
        ScrollPane {
            anchors.fill: parent
            margin: Fit.margin(width)
            above: Space.medium
            below: Space.large
            spacing: Space.medium
            Figures { figures: [{text: "To collect", value: "₹48260"}, {text: "Advances held", value: "₹7500"}] }
            Card {
                title: "Sales by hour"
                action: "By day"
                Bars {
                    bars: [0, 0.1, 0.45, 0.9, 0.7, 0.3, 0.2, 0.35, 0.8, 1, 0.6, 0.2].map((share, i) => ({share, text: i % 2 ? "" : (i + 10) % 12 || 12, tone: share > 0.5 ? Bars.Strong : share > 0 ? Bars.Light : Bars.Empty}))
                }
            }
            Card {
                title: "Payments"
                DataLines { lines: [{text: "Cash", value: "₹28975.50", icon: Icons.cash}, {text: "Google Pay", value: "₹41200", detail: "3 to confirm", icon: Icons.qr}] }
                ShareBar { share: 0.4 }
            }
            SectionRule { text: "Ground floor"; note: "12 tables" }
            Row {
                spacing: Space.small
                Repeater { model: 4; OrderBadge { required property int index; type: index } }
            }
            Row {
                spacing: Space.small
                Repeater { model: 4; StagePill { required property int index; stage: index } }
            }
            Remark { iconName: Icons.note; text: "Birthday table, cake at 9"; ink: Colors.brand }
            SlideButton { text: "Tandoori Chicken ready"; iconName: Icons.ready; ink: Colors.brandInk; knobColor: Colors.action; color: Colors.brandSoft }
            Row {
                spacing: Space.small
                ActionTile { text: "Collect"; chosen: true; icon.name: Icons.cash }
                ActionTile { text: "Adjust balance"; icon.name: Icons.adjust }
            }
        }
    }
}
