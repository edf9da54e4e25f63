import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What can be done with a table, besides opening it.
Sheet {
    id: sheet
    property var table: ({})                 // as TablesController.optionsOf gives it
    signal tableOpened(string tableId)
    signal serviceChanged(string tableId, bool isOut)
    title: table.title ?? ""
    subtitle: table.detail ?? ""
    actions: Tag { visible: text !== ""; margin: 4; text: sheet.table.state ?? ""; tone: sheet.table.tone ?? Tint.Neutral }
    function ask(which: var): void {
        table = which
        open()
    }
    Column {
        width: parent.width
        spacing: 10
        OptionCard {
            visible: !sheet.table.closed
            iconName: sheet.table.busy ? Icons.orders : Icons.add
            text: sheet.table.busy ? "Open order" : "Start an order"
            detail: sheet.table.busy ? "See KOTs, add items or print the bill" : "Take a new order on this table"
            onClicked: {
                sheet.accept()
                sheet.tableOpened(sheet.table.tableId)
            }
        }
        OptionCard {
            tone: sheet.table.closed ? Tint.Success : Tint.Danger
            enabled: sheet.table.mayChange ?? false
            iconName: sheet.table.closed ? Icons.check : Icons.unavailable
            text: sheet.table.closed ? "Back in service" : "Mark out of service"
            detail: sheet.table.serviceHint ?? ""
            onClicked: {
                sheet.accept()
                sheet.serviceChanged(sheet.table.tableId, !sheet.table.closed)
            }
        }
    }
}
