pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Who did what, the newest first.
Item {
    id: page
    required property string restaurantId
    property AuditController controller: AuditController { restaurantId: page.restaurantId }
    component Cell: Label {
        wrapMode: Text.Wrap
        maximumLineCount: 2
    }
    WinPageHeader {
        id: head
        x: 32
        y: 24
        width: Math.min(1200, page.width - 64)
        title: "Audit log"
    }
    WinCard {
        anchors { left: head.left; right: head.right; top: head.bottom; topMargin: Space.large }
        visible: page.controller.count === 0 && !page.controller.loading
        WinEmpty {
            width: parent.width
            visible: page.controller.error === ""
            icon: Icons.audit
            title: page.controller.allowed ? "Nothing yet" : "The audit log needs the Audit log permission"
            message: page.controller.allowed ? "Cancelled bills, edits to saved bills, discounts and cancelled table orders will be listed here."
                                             : "Ask the owner to turn it on in Staff."
        }
        WinRetry {
            width: parent.width
            visible: page.controller.error !== ""
            message: page.controller.error
            onRetry: page.controller.more()
        }
    }
    CardSurface {
        anchors { left: head.left; right: head.right; top: head.bottom; topMargin: Space.large; bottom: parent.bottom; bottomMargin: Space.page }
        visible: page.controller.count > 0 || page.controller.loading
        Table {
            id: table
            anchors { fill: parent; margins: 1; bottomMargin: foot.visible ? foot.height : 1 }
            columns: width >= 1100 ? [{text: "When", flex: 3}, {text: "Who", flex: 3}, {text: "What", flex: 4}, {text: "Details", flex: 5}, {text: "Amount", flex: 3, right: true}]
                   : width >= 760 ? [{text: "When", width: 140}, {text: "Who", width: 136}, {text: "What", width: 152}, {text: "Details", flex: 1}, {text: "Amount", width: 128, right: true}]
                                  : [{text: "When", width: 92}, {text: "Who", width: 124}, {text: "What", width: 152}, {text: "Details", flex: 1}, {text: "Amount", width: 108, right: true}]
            model: page.controller.rows
            delegate: TableRow {
                id: row
                required property string when
                required property string who
                required property string iconName
                required property bool isDiscount
                required property string what
                required property string summary
                required property string amount
                label: `${when}, ${who}, ${what}`
                implicitHeight: Math.max(56, details.height + 16)        // two lines each, and all details
                Cell { text: row.when; color: WinPalette.textSecondary }
                Cell { text: row.who }
                Item {
                    width: row.cells[2]?.width ?? 0
                    height: what.height
                    Icon {
                        y: 2
                        name: row.iconName
                        color: row.isDiscount ? WinPalette.textSecondary : WinPalette.dangerInk
                    }
                    Cell {
                        id: what
                        x: 24
                        width: parent.width - x
                        text: row.what.replace(" ·", "\u00a0·")      // no line begins with the point
                    }
                }
                Cell { id: details; maximumLineCount: 9; text: row.summary || "—"; color: WinPalette.textSecondary }
                Cell { text: row.amount }
            }
            onNearEnd: if (page.controller.error === "" && page.controller.count > 0) page.controller.more()
        }
        Item {
            id: foot
            anchors { left: parent.left; right: parent.right; bottom: parent.bottom }
            height: 52
            visible: page.controller.loading || page.controller.error !== "" || page.controller.hasMore
            Divider { width: parent.width }
            ProgressRing { anchors.centerIn: parent; visible: page.controller.loading }
            Row {
                anchors.centerIn: parent
                visible: !page.controller.loading
                spacing: Space.medium
                Caption { anchors.verticalCenter: parent.verticalCenter; visible: text !== ""; text: page.controller.error; color: WinPalette.dangerInk }
                Button { text: page.controller.error === "" ? "Show more" : "Try again"; onClicked: page.controller.more() }
            }
        }
    }
}
