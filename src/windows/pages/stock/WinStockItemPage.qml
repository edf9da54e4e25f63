pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// One stock item: how much there is, what uses it, and what happened to it.
DetailPage {
    id: page
    required property string restaurantId
    required property string itemId
    property StockItemController item: StockItemController {
        restaurantId: page.restaurantId
        itemId: page.itemId
        onChanged: if (deleted && !page.wide) page.finished(undefined)         // beside the list it goes with its row
    }
    readonly property var level: item.level
    function act(action: int): void { question.createObject(page, {restaurantId, itemId, action}) }

    Component {
        id: question
        WinStockDialog { onAnswered: page.item.refresh() }
    }
    RecordHead {
        id: head
        margin: page.margin
        wide: page.wide
        title: page.item.known ? page.item.name : "Item"
        lead: WinMonogram { visible: page.item.known; size: 40; text: page.item.initials }
        IconButton { visible: page.item.known; icon.name: Icons.refresh; text: "Refresh history"; onClicked: page.item.refresh() }
        IconButton { visible: page.item.canManage; icon.name: Icons.edit; text: "Edit item"; onClicked: page.finished({edit: page.itemId}) }
    }
    Label {
        x: page.margin
        anchors { top: head.bottom; topMargin: Space.large }
        visible: page.item.missing
        text: "This item is not on this device yet."
        color: WinPalette.textSecondary
    }
    ScrollPane {
        anchors { top: head.bottom; bottom: parent.bottom; left: parent.left; right: parent.right }
        visible: page.item.known
        margin: page.margin
        above: Space.large
        below: Space.page
        maximumWidth: page.wide ? 720 : 0
        spacing: Space.large
        Panel {
            id: level
            tone: page.level.tone
            margin: Space.large
            gap: Space.large
            Item {
                width: parent.width
                height: 36
                Label { anchors.verticalCenter: parent.verticalCenter; text: "In stock"; font: Type.strong; color: level.ink }
                Label {
                    id: unit
                    anchors { right: parent.right; baseline: number.baseline }
                    text: page.item.unit
                    color: level.ink
                }
                Label {
                    id: number
                    anchors { right: unit.left; rightMargin: 6; verticalCenter: parent.verticalCenter }
                    text: page.item.quantity
                    font: Type.figure
                    color: level.ink
                }
            }
            Item { width: 1; height: Space.small; visible: state.visible }
            WinMeter { width: parent.width; visible: state.visible; fraction: page.level.share; ink: level.tone === Tint.Neutral ? WinPalette.accent : level.ink }
            Label { id: state; topPadding: Space.small; visible: text !== ""; text: page.level.text; font: Type.captionStrong; color: level.ink }
            Row {
                topPadding: Space.medium
                visible: page.item.canMove
                spacing: Space.small
                Button { main: true; icon.name: Icons.add; text: "Stock in"; onClicked: page.act(StockForm.StockIn) }
                Button { text: "Wastage"; onClicked: page.act(StockForm.Waste) }
                Button { visible: page.item.canManage; text: "Count"; onClicked: page.act(StockForm.Count) }
            }
        }
        Flow {
            width: parent.width
            visible: marks.count > 0
            spacing: 6
            Repeater {
                id: marks
                model: page.item.marks
                WinBadge {
                    required property var modelData
                    text: modelData.text
                    tone: modelData.tone
                }
            }
        }
        Column {
            width: parent.width
            spacing: Space.small
            Label { text: "Used by"; font: Type.strong; Accessible.role: Accessible.Heading }
            Flow {
                width: parent.width
                visible: dishes.count > 0
                spacing: 6
                Repeater {
                    id: dishes
                    model: page.item.uses
                    WinBadge {
                        required property var modelData
                        width: Math.min(implicitWidth, parent?.width ?? 0)
                        text: modelData.text
                    }
                }
            }
            Label {
                width: parent.width
                visible: dishes.count === 0
                wrapMode: Text.Wrap
                text: page.item.whyUnused
                color: WinPalette.textSecondary
            }
        }
        Column {
            width: parent.width
            Label { text: "History"; font: Type.strong; Accessible.role: Accessible.Heading }
            Column {
                x: -Space.small
                width: parent.width + 2 * Space.small
                Repeater {
                    model: page.item.moves
                    LedgerRow { required entry; detailLines: 4 }
                }
            }
            HistoryFoot {
                history: page.item.history
                whyEmpty: page.item.whyEmpty
                more: "Show more"
                again: "Retry"
            }
        }
    }
}
