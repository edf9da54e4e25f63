import QtQuick
import Tillora.Kit
import Tillora.Samples
import Tillora.Windows

// The suppliers of the restaurant, and the form of the chosen one.
FocusScope {
    id: page
    required property string restaurantId
    readonly property alias pages: both
    SuppliersController { id: suppliers; restaurantId: page.restaurantId }

    ListAndForm {
        id: both
        anchors.fill: parent
        focus: true
        CardList {
            anchors { fill: parent; leftMargin: Space.page; rightMargin: Space.page }
            model: suppliers.rows
            above: Column {
                width: parent?.width ?? 0
                topPadding: Space.page
                bottomPadding: Space.medium + Space.tiny
                spacing: Space.medium
                WinPageHeader {
                    width: parent.width
                    title: "Suppliers"
                    Button {
                        main: true
                        icon.name: Icons.add
                        text: "Add supplier"
                        onClicked: both.open(Qt.resolvedUrl("WinSupplierForm.qml"), {restaurantId: page.restaurantId, supplierId: ""})
                    }
                }
                WinFilterBar {
                    placeholderText: "Search suppliers"
                    onSearched: text => suppliers.search(text)
                }
                WinEmpty {
                    width: parent.width
                    visible: suppliers.ready && suppliers.rows.rowCount() === 0
                    icon: Icons.customers
                    title: "No matches"
                }
            }
            delegate: RecordRow {
                required property string supplierId
                required property string name
                required property string phone
                required property string balance
                title: name
                detail: phone
                amount: balance
                selected: both.shown?.supplierId === supplierId
                onClicked: both.open(Qt.resolvedUrl("WinSupplierForm.qml"), {restaurantId: page.restaurantId, supplierId})
            }
        }
    }
}
