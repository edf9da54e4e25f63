pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One table and its order: what it owes, and every ticket that went to the kitchen. On a tablet the amount and what is done with
// it stand beside the tickets, as at the counter.
Page {
    id: page
    required property string restaurantId
    required property string tableId
    property bool showsBill: false           // once it is paid
    property TableController order: TableController {
        restaurantId: page.restaurantId
        tableId: page.tableId
        onOrdering: start => Navigation.push("CounterPage", {restaurantId: page.restaurantId, start})
        onLeft: billId => {
            const restaurantId = page.restaurantId
            const showsBill = page.showsBill && billId !== ""
            Navigation.pop()
            if (showsBill)
                Navigation.push("BillDetailPage", {restaurantId, billId})
        }
    }
    readonly property bool wide: width >= Fit.expanded
    readonly property bool works: !order.isFree && order.canBill
    title: order.title
    tinted: true
    ruled: wide
    widest: wide ? 10000 : Fit.readable
    actions: [
        IconButton { visible: page.works; icon.name: Icons.move; text: "Move table"; onClicked: page.order.run("move") },
        IconButton { visible: page.works; icon.name: Icons.takeaway; text: "Takeaway"; onClicked: page.order.takeaway() },
        IconButton { visible: page.works; icon.name: Icons.bin; ink: Colors.danger; text: "Cancel order"; onClicked: page.order.run("cancel") },
        IconButton {
            visible: page.works
            icon.name: Icons.more
            text: "More"
            onClicked: more.open()
            Menu {
                id: more
                options: Array.from(page.order.more).filter(entry => entry.value !== "cancel")
                onPicked: command => page.order.run(command)
            }
        }
    ]
    ScrollPane {
        id: tickets
        height: page.wide ? parent.height : foot.y
        width: page.wide ? side.x : parent.width
        visible: !page.order.isFree
        below: Space.large
        spacing: 10
        OrderHead {
            visible: !page.wide
            order: page.order
        }
        KotList {
            x: Fit.margin(parent.width, Fit.readable, Space.medium)
            width: parent.width - 2 * x
            topPadding: page.wide ? Space.large : 2
            order: page.order
        }
    }
    Rectangle {
        id: side
        x: page.wide ? parent.width - width : parent.width
        width: page.width >= 1000 ? 420 : 360
        height: parent.height
        visible: page.wide && !page.order.isFree
        color: Colors.surface
        Divider { width: 1; height: parent.height; color: Colors.line }
        OrderHead {
            x: 1
            y: Space.large
            width: parent.width - 1
            order: page.order
            framed: false
        }
    }
    ActionBar {
        id: foot
        x: page.wide ? side.x + 1 : 0
        width: page.wide ? side.width - 1 : parent.width
        visible: page.works
        Button {
            id: another
            width: Math.floor((parent.width - Space.small) * 0.45)
            height: Size.action
            icon.name: Icons.add
            text: "New KOT"
            onClicked: page.order.newKot()
        }
        Button {
            x: another.width + Space.small
            width: parent.width - x
            main: true
            enabled: page.order.canAct
            icon.name: Icons.receipt
            text: page.order.action
            onClicked: page.order.act()
        }
    }
    EmptyState {
        anchors.verticalCenter: parent.verticalCenter
        visible: page.order.isFree
        icon: Icons.tables
        title: `${page.order.title} is free.`
        action: page.order.canBill ? "New KOT" : ""
        onActionWanted: page.order.newKot()
    }
}
