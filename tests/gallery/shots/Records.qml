pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// Records in lists, and one of them beside.
T.ApplicationWindow {
    visible: true
    color: WinPalette.layer
    WinSplit {
        anchors.fill: parent
        beside: true
        CardList {
            anchors { fill: parent; leftMargin: Space.page; rightMargin: Space.page }
            model: ListModel {
                ListElement { person: "Asha Rao"; due: "₹480"; group: "To collect" }
                ListElement { person: "गणेश मंडल उत्सव समिति"; due: "₹12480"; group: "To collect" }
                ListElement { person: "Venkatanarasimharajuvaripeta Lakshminarayanan"; due: ""; group: "Everyone" }
            }
            section.property: "group"
            above: Column {
                width: parent?.width ?? 0
                topPadding: Space.page
                bottomPadding: Space.large
                spacing: Space.medium
                WinPageHeader { width: parent.width; title: "Customers" }
                WinFigures { alike: true; figures: [{label: "To collect", value: "₹48260"}, {label: "Advances held", value: "₹6500"}] }
                WinFilterBar {
                    placeholderText: "Search name or phone"
                    options: [{value: "", text: "All", count: 14}, {value: "due", text: "Due", count: 3}, {value: "days", text: "Special days"}]
                    selected: ""
                }
                RowsCard {
                    title: "Coming up this week"
                    color: WinPalette.subtle
                    RecordRow { title: "Asha Rao"; amountNote: "Birthday tomorrow" }
                }
                WinFoldButton { text: "Archived (2)" }
            }
            delegate: RecordRow {
                required property string person
                required property string due
                required property int index
                title: person
                detail: "98450 12345"
                amount: due
                amountNote: due === "" ? "" : "due"
                ink: WinPalette.dangerInk
                selected: index === 1
                lead: WinMonogram { round: true; quiet: true; text: "AR" }
            }
        }
        detail: [
            RecordHead {
                id: head
                title: "Asha Rao"
                detail: "98450 12345 · asha@example.in"
                lead: WinMonogram { round: true; size: 48; text: "AR" }
                commands: [Command { icon.name: Icons.phone; text: "Call" }, Command { icon.name: Icons.map; text: "Map" }]
                IconButton { icon.name: Icons.edit; text: "Edit customer" }
            },
            ScrollPane {
                anchors { top: head.bottom; bottom: parent.bottom; left: parent.left; right: parent.right }
                margin: Space.page
                above: Space.large
                spacing: Space.large
                Panel {
                    id: balance
                    tone: Tint.Danger
                    WinKeyValue { bold: true; label: "To collect"; value: "₹480" }
                    WinMeter { width: parent.width; fraction: 0.6; ink: balance.ink }
                }
                LedgerRows {
                    entries: [{day: "Today", title: "Bill SR-2071", detail: "9:12 PM", amount: "+₹480", sign: 1, icon: Icons.receipt, reversed: false},
                              {day: "28 Dec", title: "Paid in cash", detail: "12:40 PM", amount: "−₹3000", sign: -1, icon: Icons.moneyIn, reversed: false},
                              {day: "28 Dec", title: "Added to dues", detail: "4:10 PM · Broken decanter", amount: "+₹850", sign: 1, icon: Icons.correction, reversed: true}]
                }
            }
        ]
    }
}
