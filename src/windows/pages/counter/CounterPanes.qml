import QtQuick
import Tillora.Windows

// How the counter's panes share the page, and the keys that reach them.
FocusScope {
    id: panes
    required property CounterController controller
    readonly property alias menuPane: menu
    readonly property bool sideBySide: width >= 800
    focus: true

    function find(): void { menu.search() }
    function findText(text: string): void {
        menu.search()
        controller.menu.find(text)
    }

    CategoryRail {
        id: rail
        height: parent.height
        width: visible ? implicitWidth : 0
        visible: panes.width >= 1100
        controller: panes.controller
    }
    MenuPane {
        id: menu
        x: rail.width
        width: (panes.sideBySide ? cart.x : panes.width) - x
        height: panes.sideBySide ? panes.height : cart.y
        controller: panes.controller
        chips: !rail.visible
    }
    WinCartPane {
        id: cart
        x: panes.width - width
        y: panes.height - height
        width: !panes.sideBySide ? panes.width : panes.width >= 1300 ? 440 : 380
        height: panes.sideBySide ? panes.height : Math.round(panes.height / 2)
        controller: panes.controller
    }

    PageKey { sequence: "F2"; page: panes; onActivated: panes.find() }
    PageKey { sequence: "F3"; page: panes; onActivated: panes.controller.cart.pickCustomer() }
    PageKey { sequence: "F4"; page: panes; onActivated: panes.controller.cart.addDiscount() }
    PageKey { sequence: "F6"; page: panes; onActivated: panes.controller.sendKot() }
    PageKey { sequence: "F8"; page: panes; onActivated: panes.controller.printBill() }
    PageKey { sequence: "Ctrl+Q"; page: panes; onActivated: panes.controller.quickDish() }
}
