pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The bills of a day and the tables that still run, in one list that scrolls with all that stands above it.
Item {
    id: page
    required property HomeController home
    property OrdersController orders: OrdersController { restaurantId: page.home.restaurantId }
    readonly property real margin: Fit.placeMargin(width)
    readonly property int columns: Fit.columns(2, width - 2 * margin, 420, Space.medium)
    readonly property real gap: columns > 1 ? Space.medium : 0

    GridView {
        id: list
        x: page.margin
        width: page.width - 2 * x + page.gap
        height: parent.height
        topMargin: head.height
        bottomMargin: Routes.clearance
        cellWidth: width / page.columns
        readonly property int lines: cellWidth < 300 * Type.scale ? 2 : 1        // of what is said below a name …
        readonly property int marks: !page.orders.running && cellWidth < 460 * Type.scale ? Type.lineHeight(Type.tag.pixelSize) + 6 : 0    // … and below that
        cellHeight: (marks > 0 ? 28 : 34) + Type.lineHeight(Type.strong.pixelSize) + lines * Type.lineHeight(Type.caption.pixelSize) + marks + Space.small
        boundsBehavior: Flickable.DragOverBounds
        reuseItems: true
        model: page.orders.running ? page.orders.tables : page.orders.bills
        delegate: page.orders.running ? table : bill
        readonly property Item focused: Window.activeFocusItem
        onFocusedChanged: reveal(focused)
        onTopMarginChanged: if (!moving) contentY = originY - topMargin
        function reveal(item: Item): void {          // above the dock
            for (let above = item; above !== contentItem; above = above.parent)
                if (!above)
                    return
            const top = item.mapToItem(contentItem, 0, 0).y
            contentY = Math.max(originY - topMargin, Math.min(Math.max(contentY, top + item.height + bottomMargin - height), top - Space.large))
        }
        OrdersHead {
            id: head
            parent: list.contentItem
            y: list.originY - height
            width: list.width - page.gap
            restaurantId: page.home.restaurantId
            orders: page.orders
            margin: page.margin
        }
        Icon {
            id: ring
            parent: list.contentItem
            x: (head.width - width) / 2
            y: 40
            visible: !page.orders.running && page.orders.loading && list.count === 0
            name: Icons.ring
            size: 28
            color: Colors.brand
            RotationAnimation on rotation { running: ring.visible && !Motion.reduced; loops: Animation.Infinite; from: 0; to: 360; duration: 1100 }
        }
        EmptyState {
            parent: list.contentItem
            width: head.width
            visible: page.orders.running ? list.count === 0 : page.orders.isEmpty
            icon: page.orders.running ? Icons.tables : Icons.receipt
            examples: page.orders.examples
            title: page.orders.running ? "No running orders" : page.orders.emptyTitle
            message: page.orders.running ? "Tables with open KOTs show up here until they are billed."
                                         : page.orders.whyEmpty
        }
    }
    Component {
        id: bill
        BillEntry {
            id: saved
            width: list.cellWidth - page.gap
            height: list.cellHeight - Space.small
            onClicked: Navigation.push("BillDetailPage", {restaurantId: page.home.restaurantId, billId: saved.billId})
        }
    }
    Component {
        id: table
        RunningEntry {
            id: guests
            width: list.cellWidth - page.gap
            height: list.cellHeight - Space.small
            onClicked: Navigation.push("TablePage", {restaurantId: page.home.restaurantId, tableId: guests.tableId, showsBill: true})
        }
    }
}
