import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// All customers; there may be thousands, so they come and go as one scrolls.
ListView {
    id: rows
    required property CustomersController customers
    required property string restaurantId
    readonly property real margin: Fit.margin(width, 720, Space.large)
    readonly property Timer toTop: Timer {   // another choice of customers begins at its top
        interval: 0
        onTriggered: rows.positionViewAtBeginning()
    }
    readonly property Connections searches: Connections {
        target: rows.customers
        function onFoundOthers(): void { rows.toTop.start() }
    }
    model: customers.rows
    currentIndex: -1                         // a current row would take the focus from the search
    clip: true
    boundsBehavior: Flickable.StopAtBounds
    reuseItems: true
    T.ScrollBar.vertical: ScrollBar {}
    header: CustomersHead {
        readonly property CustomerList list: ListView.view as CustomerList
        customers: list.customers
        restaurantId: list.restaurantId
        margin: list.margin
        onHeightChanged: list.toTop.start()
    }
    footer: Item { height: Space.large }
    delegate: CustomerEntry {
        required property int index
        readonly property CustomerList list: ListView.view as CustomerList
        width: list?.width ?? 0
        horizontalPadding: list?.margin ?? 0
        unfolded: list?.customers.showsArchived ?? false
        onClicked: {
            if (customerId === "") {
                list.customers.showsArchived = !list.customers.showsArchived
                list.positionViewAtIndex(Math.min(index + 1, list.count - 1), ListView.Contain)      // the first of them
            } else
                Navigation.push("CustomerPage", {restaurantId: list.restaurantId, customerId})
        }
    }
}
