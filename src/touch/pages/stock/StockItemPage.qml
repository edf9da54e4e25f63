pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One stock item: how much there is, what uses it, and where it went. What changes it stands at the foot. Pulled down, it fetches what
// is new.
Page {
    id: page
    required property string restaurantId
    required property string itemId
    property StockItemController item: StockItemController { restaurantId: page.restaurantId; itemId: page.itemId }
    readonly property var level: item.level
    title: item.known ? item.name : "Item"
    tinted: true
    actions: IconButton {
        visible: page.item.canManage
        icon.name: Icons.edit
        text: "Edit item"
        onClicked: Navigation.push("ItemFormPage", {restaurantId: page.restaurantId, itemId: page.itemId})
    }

    function act(action: int): void { Routes.ask("StockSheet", {restaurantId, itemId, action}, () => item.refresh()) }
    function make(): void { Navigation.push("ProductionPage", {restaurantId, itemId, below: item}) }

    Label {
        anchors.centerIn: parent
        visible: page.item.missing
        text: "This item is not on this device yet."
        color: Colors.muted
    }
    ScrollPane {
        anchors { top: parent.top; bottom: foot.top }
        width: parent.width
        visible: page.item.known
        above: 10
        below: Space.large
        spacing: 10
        interactive: true
        boundsBehavior: Flickable.DragOverBounds
        flickableDirection: Flickable.VerticalFlick
        onDraggingChanged: if (!dragging && verticalOvershoot < -70) page.item.refresh()
        SettingsCard {
            Column {
                width: parent.width
                spacing: 2
                Label { text: "In stock"; font: Type.small; color: Colors.inkSoft }
                Label { text: `${page.item.quantity} ${page.item.unit}`; font: Type.figure; color: page.item.below ? Colors.danger : Colors.ink }
                Flow {
                    width: parent.width
                    topPadding: 8
                    spacing: 6
                    Fact { text: page.level.text; tone: page.level.tone }
                    Repeater {
                        model: page.item.marks
                        Fact { required property var modelData; text: modelData.text; tone: modelData.tone }
                    }
                }
            }
        }
        SettingsCard {
            title: "Used by"
            Column {
                width: parent.width
                Repeater {
                    id: uses
                    model: page.item.uses
                    DataLine { required property var modelData; text: modelData.name; value: modelData.amount }
                }
                Label {
                    width: parent.width
                    visible: uses.count === 0
                    wrapMode: Text.Wrap
                    text: page.item.whyUnused
                    font: Type.smallText
                    color: Colors.muted
                }
            }
        }
        SettingsCard {
            visible: recipe.count > 0 || page.item.canMove
            title: "Prep recipe"
            Label {
                width: parent.width
                wrapMode: Text.Wrap
                text: recipe.count > 0 ? `For 1 ${page.item.unit}:` : "Made here from other items (a gravy, a dough)? Record a batch with Make and keep its inputs as the recipe."
                font: Type.smallText
                color: Colors.muted
            }
            Flow {
                width: parent.width
                visible: recipe.count > 0
                spacing: 6
                Repeater {
                    id: recipe
                    model: page.item.recipe
                    Fact { required property string modelData; text: modelData }
                }
            }
            ActionTile { visible: page.item.canMove; icon.name: Icons.cooking; text: "Make"; onClicked: page.make() }
        }
        SettingsCard {
            title: "History"
            Column {
                width: parent.width
                Repeater {
                    model: page.item.moves
                    LedgerEntry { required entry }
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
    ActionBar {
        id: foot
        visible: page.item.canMove
        least: Space.page
        Row {
            id: ways
            readonly property real each: (width - 16) / 3.4
            width: parent.width
            spacing: Space.small
            Button { width: ways.each; height: Size.action; horizontalPadding: 4; danger: true; text: "Wastage"; onClicked: page.act(StockForm.Waste) }
            Button { id: counting; width: ways.each; height: Size.action; visible: page.item.canManage; horizontalPadding: 4; text: "Count"; onClicked: page.act(StockForm.Count) }
            Button {
                width: ways.width - (counting.visible ? 2 * ways.each + 16 : ways.each + 8)
                main: true
                icon.name: Icons.add
                text: "Stock in"
                onClicked: page.act(StockForm.StockIn)
            }
        }
    }
}
