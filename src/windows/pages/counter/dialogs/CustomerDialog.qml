import QtQuick
import Tillora.Kit
import Tillora.Windows

// Asks for a customer. What was typed to find one is never typed again to add one.
Dialog {
    id: dialog
    required property CustomerForm form
    required property string selectedId
    property string noneLabel            // the choice of nobody, where there is one
    readonly property string query: form.query
    maximumWidth: 520
    maximumHeight: 680
    confirmLabel: ""

    Item {
        anchors.fill: parent
        implicitHeight: 480
        Keys.onUpPressed: search.forceActiveFocus()
        Keys.onDownPressed: list.go(0)
        DishScanner { onScanned: dialog.form.refuseDish() }
        Column {
            id: head
            width: parent.width
            WinSearchBox {
                id: search
                width: parent.width
                focus: true
                placeholderText: "Name or phone"
                onChanged: text => {
                    dialog.form.query = text
                    list.goToTop()
                }
                onAccepted: {
                    if (list.count === 0 && dialog.query !== "" && dialog.form.failure === "")
                        dialog.form.add()            // what the main button does then
                    else
                        dialog.form.pickOnly()
                }
                Keys.onEscapePressed: dialog.reject()
            }
            Item { width: 1; height: Space.small }
            CustomerAction {
                width: parent.width
                icon.name: Icons.addCustomer
                accent: true
                label: dialog.query === "" ? "New customer" : `Add “${dialog.query}” as a new customer`
                hint: dialog.query === "" ? "" : dialog.form.isPhone ? "With this phone number" : "With this name"
                onClicked: dialog.form.add()
            }
            CustomerAction {
                width: parent.width
                visible: dialog.noneLabel !== ""
                icon.name: Icons.noCustomer
                label: dialog.noneLabel
                onClicked: dialog.form.pickNone()
            }
            Item { width: 1; height: Space.tiny }
            Divider { width: parent.width }
        }
        CustomerList {
            id: list
            anchors { top: head.bottom; bottom: parent.bottom; left: parent.left; right: parent.right }
            model: dialog.form.customers
            selectedId: dialog.selectedId
            onPicked: id => dialog.form.pick(id)
            Column {
                anchors.centerIn: parent
                width: parent.width
                visible: list.count === 0
                WinEmpty {
                    width: parent.width
                    icon: Icons.customers
                    title: dialog.form.failure ? "The customers can’t be shown" : dialog.query === "" ? "No customers yet" : `No customer matches “${dialog.query}”`
                    message: dialog.form.failure || (dialog.query === "" ? "Search by name or phone, or add your first customer." : "Add them now and they go on this bill.")
                }
                Button {
                    anchors.horizontalCenter: parent.horizontalCenter
                    width: Math.min(implicitWidth, parent.width)
                    visible: dialog.form.failure === ""
                    main: true
                    text: dialog.query === "" ? "New customer" : `Add “${dialog.query}”`
                    onClicked: dialog.form.add()
                }
            }
        }
    }
}
