pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Everybody the restaurant knows, and the chosen one beside them.
FocusScope {
    id: page
    required property string restaurantId
    property bool startsOnDue: false               // it opens on those who owe
    property string chosen                   // whose page is open, or was before a form
    property CustomersController customers: CustomersController { restaurantId: page.restaurantId; startsOnDue: page.startsOnDue }
    readonly property string marked: both.shown !== null && both.opened.page === "CustomerPane" ? chosen : ""
    readonly property alias pages: both

    function show(customerId: string): void {
        chosen = customerId
        both.open("CustomerPane", {restaurantId, customerId})
    }
    function edit(customerId: string): void {
        both.open("WinCustomerForm", {restaurantId, customerId})
    }
    function find(): void { head.find() }

    ListAndForm {
        id: both
        anchors.fill: parent
        focus: true
        beside: Window.width >= 1100
        icon: Icons.customers
        hint: "Pick a customer to see their balance, loyalty and statement."
        onFinished: (result, was) => {
            if (result?.edit)
                return page.edit(result.edit)
            const isForm = was.page === "WinCustomerForm"
            page.chosen = isForm && result !== null ? result?.customerId ?? page.chosen : ""
            if (page.chosen !== "")
                page.show(page.chosen)       // back to whom it was about
        }
        CardList {
            id: cards
            anchors { fill: parent; leftMargin: Space.page; rightMargin: Space.page }
            model: page.customers.rows
            section.property: "group"
            above: CustomersHead {
                id: head
                customers: page.customers
                chosen: page.marked
                onOpened: customerId => page.show(customerId)
                onAdding: if (page.customers.mayAdd()) page.edit("")
                onSearchLeft: isDone => cards.goToFirst(isDone)
            }
            delegate: CustomerRow {
                chosen: page.marked
                unfolded: page.customers.showsArchived
                onClicked: {
                    if (customerId === "")
                        page.customers.showsArchived = !page.customers.showsArchived
                    else
                        page.show(customerId)
                }
            }
        }
    }
    Connections {
        target: page.customers
        function onFoundOthers(): void { cards.toTop() }
    }
    Connections {
        target: both.form as CustomerPane
        function onPageWanted(name: string, properties: var): void { (page.T.StackView.view as PageStack).open(name, properties) }
    }
}
