pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// The dishes. Where there is little room, category and station stand below the name.
CardSurface {
    id: card
    required property MenuController menu
    required property string chosen
    readonly property bool allCategories: menu.category === ""
    readonly property bool wide: width >= 900
    signal opened(string dishId)
    implicitHeight: table.implicitHeight + 2
    function goToFirst(opens: bool): void { table.goToFirst(opens) }

    component DishRow: TableRow {
        id: row
        required property string dishId
        required property string name
        required property string food
        required property string category
        required property string station
        required property string variants
        required property string price
        required property string tax
        required property var badges
        required property bool active
        required property bool favourite
        label: name
        implicitHeight: Math.max(52, 22 * badges.length + Space.small)
        selected: dishId === card.chosen
        onClicked: if (card.menu.canEdit) card.opened(dishId)
    }

    component NameCell: Item {
        id: cell
        required property DishRow row
        required property string detail
        property int lastColumn: 0                   // over which the name may go
        width: row.cells.length > 0 ? row.cells[lastColumn].x + row.cells[lastColumn].width - row.cells[0].x : 0
        implicitHeight: texts.height
        WinFoodMark {
            id: mark
            y: 3
            type: cell.row.food
        }
        Column {
            id: texts
            anchors { left: mark.right; leftMargin: Space.small; right: star.left; rightMargin: Space.tiny }
            Label {
                width: parent.width
                text: cell.row.name
                font: Type.strong
                color: cell.row.active ? WinPalette.text : WinPalette.textTertiary
            }
            Caption {
                width: parent.width
                visible: text !== ""
                text: cell.detail
            }
        }
        IconButton {
            id: star
            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
            opacity: cell.row.favourite || cell.row.hovered || visualFocus ? 1 : 0        // fifty empty stars are noise
            enabled: card.menu.canEdit
            icon.name: Icons.favourite
            checked: cell.row.favourite
            color: cell.row.favourite ? WinPalette.egg : WinPalette.textTertiary
            background: null
            text: cell.row.favourite ? "Remove favourite" : "Make favourite"
            onClicked: card.menu.toggleFavourite(cell.row.dishId)
        }
    }

    component BadgesCell: Flow {
        id: cell
        required property DishRow row
        required property int column
        width: row.cells[column]?.width ?? 0
        spacing: 2
        Repeater {
            model: cell.row.badges
            WinBadge {
                required property var modelData
                implicitHeight: 20
                text: modelData.text
                tone: modelData.tone
                plain: modelData.tone === Tint.Neutral
            }
        }
    }

    component StockCell: Switch {
        required property DishRow row
        label: `${row.name} in stock`
        enabled: card.menu.canEdit
        quiet: true
        value: row.active
        onChanged: value => card.menu.setActive(row.dishId, value)
    }

    Table {
        id: table
        anchors { fill: parent; margins: 1 }
        narrowedBy: `${card.menu.search} ${card.menu.category}`
        columns: card.wide ? [{text: "Dish", flex: 5}, {text: card.allCategories ? "Category" : "", flex: 2}, {text: "Station", flex: 2}, {text: "Price", flex: 2, right: true}, {text: "", width: 16}, {text: "Tax", width: 84}, {text: "", width: 132}, {text: "In stock", width: 70, right: true}]
                           : [{text: "Dish", flex: 1}, {text: "", width: 132}, {text: "Price", width: 112, right: true}, {text: "In stock", width: 82, right: true}]
        model: card.menu.dishes
        delegate: card.wide ? full : two
    }
    Component {
        id: full
        DishRow {
            id: dish
            NameCell { row: dish; detail: dish.variants }
            Label { text: card.allCategories ? dish.category : ""; color: WinPalette.textSecondary; wrapMode: Text.Wrap; maximumLineCount: 2 }
            Label { text: dish.station; color: WinPalette.textSecondary; wrapMode: Text.Wrap; maximumLineCount: 2 }
            Label { text: dish.price; wrapMode: Text.Wrap; maximumLineCount: 2 }
            Item {}
            Label { text: dish.tax; color: WinPalette.textSecondary }
            BadgesCell { row: dish; column: 6 }
            StockCell { row: dish }
        }
    }
    Component {
        id: two
        DishRow {
            id: dish
            NameCell { row: dish; detail: card.allCategories ? `${dish.category} · ${dish.station}` : dish.station; lastColumn: dish.badges.length > 0 ? 0 : 1 }
            BadgesCell { row: dish; column: 1 }
            Label { text: dish.price; wrapMode: Text.Wrap; maximumLineCount: 2 }
            StockCell { row: dish }
        }
    }
}
