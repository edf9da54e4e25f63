import QtQuick
import Tillora.Windows

// Customers to pick from, the recent ones first.
EntryList {
    id: list
    required property string selectedId
    signal picked(string customerId)
    cacheBuffer: 0                       // no rows are prepared that the next letter removes again
    section.property: "section"
    section.delegate: GroupHead {}
    delegate: CustomerEntry {
        readonly property CustomerList list: ListView.view as CustomerList
        selected: customerId === list?.selectedId
        onClicked: list.picked(customerId)
    }
}
