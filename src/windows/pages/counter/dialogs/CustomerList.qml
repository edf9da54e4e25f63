import QtQuick
import Tillora.Kit
import Tillora.Windows

// Customers to pick from, the recent ones first.
EntryList {
    id: list
    required property string selectedId
    signal picked(string customerId)
    cacheBuffer: 0                       // no rows are prepared that the next letter removes again
    section.property: "section"
    section.delegate: GroupCaption {
        required property string section
        height: section === "" ? 0 : 36
        leftPadding: Space.medium
        text: section
    }
    delegate: CustomerEntry {
        readonly property CustomerList list: ListView.view as CustomerList
        selected: customerId === list?.selectedId
        onClicked: list.picked(customerId)
    }
}
