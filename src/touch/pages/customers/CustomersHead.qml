pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What stands above the customers: the sums, what finds one of them, and whose day it is.
Column {
    id: head
    required property CustomersController customers
    required property string restaurantId
    required property real margin
    width: parent?.width ?? 0
    topPadding: Space.tiny
    spacing: Space.medium
    Figures {
        x: head.margin
        width: parent.width - 2 * x
        figures: Array.from(head.customers.totals).map(total => ({text: total.label, value: total.value}))
    }
    TextField {
        x: head.margin
        width: parent.width - 2 * x
        label: "Search name or phone"
        placeholderText: label
        icon: Icons.search
        clearLabel: "Clear search"
        onTextEdited: head.customers.search = text
    }
    Chips {
        x: 0
        width: parent.width
        margin: head.margin
        options: head.customers.filters
        selected: head.customers.filter
        onChanged: filter => head.customers.filter = filter
    }
    Column {
        width: parent.width
        visible: head.customers.comingUp.length > 0
        topPadding: 6
        spacing: Space.small
        SectionLabel { x: head.margin; text: "Coming up this week" }
        Box {
            x: head.margin
            width: parent.width - 2 * x
            Repeater {
                model: head.customers.comingUp
                Entry {
                    required property var modelData
                    iconName: modelData.icon
                    text: modelData.name
                    detail: modelData.text
                    ruled: false
                    onClicked: Navigation.push("CustomerPage", {restaurantId: head.restaurantId, customerId: modelData.customerId})
                }
            }
        }
        TextButton { x: head.margin - horizontalPadding; visible: text !== ""; text: head.customers.moreComing; onClicked: head.customers.showDays() }
    }
    SectionLabel {
        x: head.margin
        topPadding: 6
        text: head.customers.heading
    }
    EvenText {
        most: Math.min(parent.width - 2 * head.margin, 340)
        visible: text !== ""
        topPadding: Space.medium
        bottomPadding: Space.medium
        text: head.customers.whyEmpty
        color: Colors.muted
    }
}
