import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// Tables, lists, menus and what stands in their place when there is nothing to show.
T.ApplicationWindow {
    id: window
    visible: true
    color: WinPalette.layer

    ListModel {
        id: bills
        ListElement { number: "TK-1042"; customer: "Ravi Kulkarni"; state: "Paid"; tone: 1; amount: "₹756.00" }
        ListElement { number: "TK-1041"; customer: "Venkatanarasimharajuvaripeta Lakshminarayanan Subramaniam"; state: "Due"; tone: 2; amount: "₹12,480.00" }
        ListElement { number: "TK-1040"; customer: "பாலசுப்பிரமணியம் கோவிந்தராஜன்"; state: "Paid"; tone: 1; amount: "₹86.50" }
        ListElement { number: "TK-1039"; customer: "Walk-in"; state: "Cancelled"; tone: 3; amount: "₹410.00" }
    }

    ColumnLayout {
        anchors { fill: parent; margins: Space.page }
        spacing: Space.medium
        WinPageHeader {
            Layout.fillWidth: true
            title: "Orders"
            subtitle: "Today, 4 bills"
            Button { text: "Export" }
            Button { text: "New bill"; main: true; icon.name: Icons.add }
        }
        RowLayout {
            Layout.fillHeight: false
            spacing: Space.medium
            WinCard {
                Layout.fillWidth: true
                Layout.preferredHeight: 240
                padding: 1
                contentItem: Table {
                    columns: [{text: "Bill", width: 100, key: "number"}, {text: "Customer", flex: 1, key: "customer"}, {text: "State", width: 110}, {text: "Amount", width: 110, right: true, key: "amount"}]
                    sortedBy: "number"
                    descending: true
                    model: bills
                    currentIndex: 1
                    delegate: TableRow {
                        id: row
                        required property string number
                        required property string customer
                        required property string state
                        required property int tone
                        required property string amount
                        required property int index
                        label: `Bill ${number}`
                        selected: index === 1
                        onMenuWanted: at => menu.popup(row, at)
                        Label { text: row.number }
                        Label { text: row.customer }
                        WinBadge { text: row.state; tone: row.tone }
                        WinAmount { text: row.amount; struck: row.tone === Tint.Danger }
                    }
                }
            }
            Column {
                Layout.fillHeight: true
                Layout.preferredWidth: 180
                Repeater {
                    model: ["Favourites", "Starters", "Mains", "Rice and biryani of the house"]
                    WinRow {
                        id: entry
                        required property string modelData
                        required property int index
                        width: 180
                        label: modelData
                        selected: index === 2
                        WinKeyValue {
                            anchors.verticalCenter: parent.verticalCenter
                            width: parent.width
                            label: entry.modelData
                            value: entry.index * 7
                        }
                    }
                }
            }
        }
        InfoBar { Layout.fillWidth: true; message: "The printer has no paper."; tone: Tint.Warning; action: "Try again"; closable: true }
        InfoBar { Layout.fillWidth: true; title: "Backed up"; message: "All bills of today are in the cloud."; tone: Tint.Success }
        RowLayout {
            Layout.fillHeight: true
            WinCard {
                Layout.fillWidth: true
                Layout.fillHeight: true
                contentItem: WinEmpty { icon: Icons.orders; title: "No bills yet"; message: "Bills show here as soon as they are saved." }
            }
            WinCard {
                Layout.fillWidth: true
                Layout.fillHeight: true
                contentItem: WinRetry { message: "The bills could not be loaded." }
            }
            Item { id: corner; Layout.fillWidth: true; Layout.fillHeight: true }
        }
    }
    Menu {
        id: menu
        MenuItem { text: "Print again"; icon.name: Icons.printer; key: "F8" }
        MenuItem { text: "Edit"; icon.name: Icons.edit }
        MenuItem { text: "Share"; enabled: false }
        MenuLine {}
        MenuItem { text: "Cancel bill"; icon.name: Icons.bin; danger: true }
    }
    Component.onCompleted: menu.popup(corner, Qt.point(Space.page, 0))
}
