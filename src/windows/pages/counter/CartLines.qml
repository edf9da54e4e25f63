import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// The lines of the bill, and below them what makes up its total. The line that was added last is always in sight.
ListView {
    id: list
    required property CartPane cart
    readonly property var options: cart.options
    readonly property Timer toTop: Timer {       // once the head has grown, which is to open downwards
        interval: 0
        onTriggered: list.positionViewAtBeginning()
    }
    clip: true
    boundsBehavior: Flickable.StopAtBounds
    highlightMoveDuration: 0
    keyNavigationEnabled: false
    reuseItems: true
    cacheBuffer: 0
    T.ScrollBar.vertical: ScrollBar {}
    model: cart.lines
    delegate: CartLine {
        width: ListView.view?.width ?? 0
        cart: (ListView.view as CartLines)?.cart ?? null
    }
    header: CartLinesHead {
        width: parent.width
        cart: (parent.parent as CartLines).cart
        onUnfolded: (parent.parent as CartLines).toTop.start()
    }
    footer: CartTotals {
        width: parent.width
        cart: (parent.parent as CartLines).cart
    }
    TabOrder { of: list.contentItem }
    Connections {
        target: list.cart
        function onGrew(row: int): void {
            list.forceLayout()
            list.positionViewAtIndex(row, ListView.Contain)
        }
    }
    WinEmpty {
        y: Math.max((list.headerItem?.y ?? 0) + (list.headerItem?.height ?? 0) + 40, (parent.height - height) / 3)       // that unfolds
        width: parent.width
        visible: list.options.isEmpty
        icon: Icons.receipt
        title: "Click dishes to add them to the bill"
    }
}
