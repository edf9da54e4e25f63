import QtQuick
import Tillora.Kit
import Tillora.Windows

// Customers to pick from, the recent ones first.
EntryList {
    id: list
    required property string selectedId
    signal picked(string customerId)
    cacheBuffer: activeFocus ? 100 : 0   // while somebody types, no rows are prepared that the next letter removes again
    section.property: "section"
    section.delegate: GroupCaption {
        height: text === "" ? 0 : 36
        leftPadding: Space.medium
        text: section // qmllint disable unqualified
    }
    delegate: CustomerEntry {
        readonly property CustomerList list: ListView.view as CustomerList
        selected: customerId === list?.selectedId
        onClicked: list.picked(customerId)
    }

    function goToTop(): void {
        currentIndex = 0
        positionViewAtBeginning()
    }
}
