pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Where dishes are found and added to the bill.
Item {
    id: pane
    required property CounterController controller
    required property bool chips         // the categories stand here and not in a column of their own
    readonly property CounterMenu menu: controller.menu
    property int look: DishGrid.Small
    readonly property real room: width - Space.page - 32     // the scroll bar stands beside the tiles

    function search(): void {
        field.forceActiveFocus(Qt.ShortcutFocusReason)
        field.selectAll()
    }
    function add(row: int, searchesNext: bool): void {      // there Enter saves the bill
        if (searchesNext)
            field.forceActiveFocus(Qt.ShortcutFocusReason)
        controller.addDish(row)
    }

    Flow {
        id: tools
        x: Space.page
        y: Space.large
        width: pane.room
        spacing: Space.small
        DishSearch {
            id: field
            readonly property real rest: tools.width - others.width - tools.spacing
            width: Math.min(520, rest >= 220 ? rest : tools.width)
            menu: pane.menu
            onAccepted: pane.controller.submitSearch()
            Keys.onDownPressed: grid.reach(0)
        }
        Row {
            id: others
            spacing: Space.small
            WinSegmented {
                iconsOnly: true
                segments: [
                    {value: DishGrid.Small, text: "Small grid", icon: Icons.grid},
                    {value: DishGrid.Lines, text: "List", icon: Icons.list},
                    {value: DishGrid.Photos, text: "Grid", icon: Icons.picture}
                ]
                selected: pane.look
                onChanged: look => pane.look = look
            }
            Button {
                id: quick
                text: "Quick dish"
                icon.name: Icons.quick
                onClicked: pane.controller.quickDish()
                Tip { text: "Quick dish (Ctrl+Q)"; wanted: quick.hovered }
            }
            Button {
                id: saved
                readonly property string name: "Saved carts"
                visible: pane.controller.savedCarts >= 0
                text: tools.width < 620 ? "" : name
                icon.name: Icons.savedCarts
                Accessible.name: name
                onClicked: pane.controller.openSavedCarts()
                CountBadge {             // over the corner: a cart that is saved moves nothing
                    anchors { right: parent.right; top: parent.top; margins: -8 }
                    count: pane.controller.savedCarts
                }
                Tip { text: saved.text === "" ? saved.name : ""; wanted: saved.hovered }
            }
        }
    }
    ChipLine {
        id: categories
        x: Space.page
        y: tools.y + tools.height + Space.small
        width: pane.room
        visible: pane.chips && !pane.menu.searching
        Repeater {
            model: pane.chips ? pane.menu.categories : null
            Chip {
                required property string categoryId
                required property string name
                required property int count
                text: `${name} · ${count}`
                chosen: pane.menu.category === categoryId
                onClicked: {
                    pane.menu.pick(categoryId)
                    categories.reveal(this)      // it may have stood half outside
                }
            }
        }
    }
    SectionTitle {
        id: title
        x: Space.page
        y: categories.y + (categories.visible ? categories.height + Space.medium : 0)
        width: Math.min(implicitWidth, pane.room - count.width - Space.small)
        text: pane.menu.title
    }
    Caption {
        id: count
        anchors { left: title.right; leftMargin: Space.small; baseline: title.baseline }
        text: grid.count === 1 ? "1 dish" : `${grid.count} dishes`
    }
    DishGrid {
        id: grid
        x: Space.page
        width: pane.room + 10
        anchors { top: title.bottom; bottom: hints.visible ? hints.top : pane.bottom; bottomMargin: Space.small }
        model: pane.menu.dishes
        enterAdds: field.activeFocus && pane.menu.searching
        look: pane.look
        onAdded: row => pane.add(row, pane.menu.searching)
        onEntered: row => pane.add(row, true)
        onRemoved: row => pane.controller.removeDish(row)
    }
    DishScanner { onScanned: code => pane.controller.addFromSearch(code) }
    Connections {
        target: pane.menu
        function onTurned(): void { grid.toTop() }
    }
    Connections {                        // the next guest finds it as the last one did
        target: pane.controller
        function onOpened(): void {
            pane.look = DishGrid.Small
            categories.toStart()
            grid.toTop()
        }
    }
    WinEmpty {
        anchors { top: title.bottom; topMargin: Space.small }
        x: Space.page
        width: pane.room
        visible: pane.menu.whyEmpty !== ""
        framed: true
        icon: Icons.menu
        title: pane.menu.whyEmpty
        action: pane.menu.isBlank && WinShellScope.controller?.hasMenu ? "Menu" : ""
        actionIcon: Icons.arrowRight
        onActed: WinShellScope.controller?.go("menu")
    }
    Flow {
        id: hints
        x: Space.page
        width: pane.room + 10
        visible: pane.height >= 400      // else a second row of dishes is worth more
        anchors { bottom: parent.bottom; bottomMargin: Space.small }
        spacing: Space.tiny
        KeyHint { key: "F2"; text: "Search" }
        KeyHint { key: "F3"; text: "Customer"; visible: pane.controller.cart.customer.canPick }
        KeyHint { key: "F4"; text: "Discount"; visible: pane.controller.cart.options.mayDiscount }
        KeyHint { key: "F6"; text: "Send KOT"; visible: pane.controller.cart.head.canPutAside || pane.controller.cart.bar.saveIcon === "kitchen" }
        KeyHint { key: "F8"; text: "Print bill"; visible: pane.controller.cart.bar.secondary !== "" && pane.controller.cart.bar.secondaryKey === "F8" }
        KeyHint { key: "Ctrl+Q"; text: "Quick dish" }
        KeyHint { key: "Enter"; text: pane.controller.cart.bar.save }
        KeyHint { key: "Esc"; text: "Clear search" }
    }
}
