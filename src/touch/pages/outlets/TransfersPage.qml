pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Stock between the outlets of one owner: what comes, and what went.
Page {
    id: page
    required property string restaurantId
    property TransfersController transfers: TransfersController { restaurantId: page.restaurantId }
    title: "Transfers"
    tinted: true
    SegmentedTabs {
        id: tabs
        x: Fit.margin(page.width)
        y: Space.medium
        width: parent.width - 2 * x
        plain: true
        options: [{value: true, text: "Coming in"}, {value: false, text: "Going out"}]
        selected: page.transfers.incoming
        onChanged: incoming => page.transfers.incoming = incoming
    }
    ScrollPane {
        anchors { top: tabs.bottom; topMargin: Space.medium; bottom: foot.top }
        width: parent.width
        margin: Fit.margin(width)
        below: Space.large
        interactive: true
        boundsBehavior: Flickable.DragOverBounds
        onDraggingChanged: if (!dragging && verticalOvershoot < -70) page.transfers.refresh()
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; bottomPadding: Space.medium; text: page.transfers.error; color: Colors.danger }
        EmptyState {
            visible: !page.transfers.loading && page.transfers.count === 0 && page.transfers.error === ""
            icon: Icons.move
            title: page.transfers.emptyTitle
            message: page.transfers.emptyMessage
        }
        Box {
            visible: page.transfers.count > 0
            Repeater {
                model: page.transfers.rows
                Entry {
                    id: row
                    required property string name
                    required detail
                    required property string label
                    required property string status
                    required property int tone
                    required property var transfer
                    text: name
                    ruled: false
                    leads: false
                    Accessible.description: Array.of(label, status, detail).join(", ")
                    onClicked: Navigation.push("TransferPage", {restaurantId: page.restaurantId, transfer})
                    Column {
                        spacing: 4
                        Label { anchors.right: parent.right; text: row.label; font: Type.smallStrong }
                        Tag { anchors.right: parent.right; text: row.status; tone: row.tone }
                    }
                }
            }
        }
        Caption { width: parent.width; visible: page.transfers.loading; topPadding: Space.medium; horizontalAlignment: Text.AlignHCenter; text: "Loading…" }
        TextButton { anchors.horizontalCenter: parent.horizontalCenter; visible: page.transfers.hasMore; text: "Show more"; onClicked: page.transfers.loadMore() }
    }
    ActionBar {
        id: foot
        visible: page.transfers.canMove
        Row {
            id: ways
            width: parent.width
            spacing: Space.small
            Button { width: (ways.width - 8) / 2; height: Size.action; text: "Request stock"; onClicked: Navigation.push("TransferFormPage", {restaurantId: page.restaurantId, sends: false}) }
            Button { width: (ways.width - 8) / 2; main: true; text: "Send stock"; onClicked: Navigation.push("TransferFormPage", {restaurantId: page.restaurantId, sends: true}) }
        }
    }
}
