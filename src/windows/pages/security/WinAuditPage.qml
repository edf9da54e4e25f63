pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Who did what, the newest first.
Item {
    id: page
    required property string restaurantId
    property AuditController controller: AuditController { restaurantId: page.restaurantId }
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
            anchors { fill: parent; margins: 1 }
            columns: [{text: "When", flex: 3}, {text: "Who", flex: 3}, {text: "What", flex: 4}, {text: "Details", flex: 5}, {text: "Amount", flex: 3, right: true}]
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
                verticalPadding: 10
                Label { text: row.when; color: WinPalette.textSecondary }
                Label { text: row.who }
                Item {
                    width: table.width * 4 / 18 - Space.medium
                    height: what.height
                    Icon {
                        y: 2
                        name: row.iconName
                        color: row.isDiscount ? WinPalette.textSecondary : WinPalette.dangerInk
                    }
                    Label {
                        id: what
                        x: 24
                        width: parent.width - x
                        text: row.what
                    }
                }
                Label {
                    wrapMode: Text.Wrap
                    maximumLineCount: 2
                    text: row.summary || "—"
                    color: WinPalette.textSecondary
                }
                Label { text: row.amount }
            }
            footer: Item {
                width: table.width
                height: 52
                ProgressRing { anchors.centerIn: parent; visible: page.controller.loading }
                WinRetry {
                    anchors.fill: parent
                    visible: !page.controller.loading && page.controller.error !== ""
                    message: page.controller.error
                    onRetry: page.controller.more()
                }
                Button {
                    anchors.centerIn: parent
                    visible: !page.controller.loading && page.controller.error === "" && page.controller.hasMore
                    text: "Show more"
                    onClicked: page.controller.more()
                }
            }
            onNearEnd: if (page.controller.error === "" && page.controller.count > 0) page.controller.more()
        }
    }
}
