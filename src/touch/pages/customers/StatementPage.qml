import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// All that happened on a customer's account. Pulled down, it fetches what is new.
Page {
    id: page
    required property string restaurantId
    required property string customerId
    property StatementController statement: StatementController {
        restaurantId: page.restaurantId
        customerId: page.customerId
        onBillWanted: billId => Navigation.push("BillDetailPage", {restaurantId: page.restaurantId, billId})
    }
    readonly property real margin: Fit.margin(width, 720, Space.large)
    title: "Statement"
    Column {
        id: filters
        y: Space.tiny
        width: parent.width
        spacing: Space.small
        Chips {
            x: 0
            width: parent.width
            margin: page.margin
            options: page.statement.kinds
            selected: page.statement.kind
            onChanged: kind => page.statement.kind = kind
        }
        Chips {
            x: 0
            width: parent.width
            margin: page.margin
            options: page.statement.period.options
            selected: page.statement.period.chosen
            onChanged: period => page.statement.period.choose(period)
        }
    }
    ScrollPane {
        anchors { top: filters.bottom; topMargin: Space.medium; bottom: parent.bottom }
        width: parent.width
        margin: page.margin
        below: Space.large
        spacing: Space.small
        interactive: true
        boundsBehavior: Flickable.DragOverBounds
        flickableDirection: Flickable.VerticalFlick
        onDraggingChanged: if (!dragging && verticalOvershoot < -70) page.statement.history.refresh()
        onContentYChanged: if (contentHeight - height - contentY < 400) page.statement.history.reached()
        Figures { figures: Array.from(page.statement.totals).map(total => ({text: total.label, value: total.value})) }
        Caption { visible: text !== ""; text: page.statement.history.countedSince }
        LedgerEntries {
            ledger: page.statement
            whyEmpty: page.statement.whyEmpty
            goesOn: true
        }
    }
}
