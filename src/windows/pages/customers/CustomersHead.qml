pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What stands above the customers: sums, filters, and whom to congratulate.
Column {
    id: head
    required property CustomersController customers
    required property string chosen
    signal opened(string customerId)
    signal adding()
    signal searchLeft(bool isDone)       // by Enter; else by the arrow that leads down to what was found
    width: parent?.width ?? 0
    topPadding: Space.page
    bottomPadding: Space.medium + Space.tiny
    spacing: Space.medium

    function find(): void { filters.find() }

    WinPageHeader {
        width: parent.width
        title: "Customers"
        Button {
            main: true
            icon.name: Icons.add
            text: "Add customer"
            onClicked: head.adding()
        }
    }
    WinFigures {
        alike: true
        figures: head.customers.totals
    }
    WinFilterBar {
        id: filters
        placeholderText: "Search name or phone"
        options: head.customers.filters
        selected: head.customers.filter
        onSearched: text => head.customers.search = text
        onSearchLeft: isDone => head.searchLeft(isDone)
        onChanged: filter => head.customers.filter = filter
    }
    Rectangle {
        width: parent.width
        height: days.height + Space.small
        visible: head.customers.comingUp.length > 0
        radius: 8
        color: WinPalette.subtle
        border.color: WinPalette.stroke
        Column {
            id: days
            x: Space.tiny
            width: parent.width - 2 * x
            WinGroupHeading { title: "Coming up this week" }
            Repeater {
                model: head.customers.comingUp
                WinRow {
                    id: row
                    required property var modelData
                    width: parent?.width ?? 0
                    label: `${modelData.name}, ${modelData.text}`
                    horizontalPadding: Space.small
                    selected: modelData.customerId === head.chosen
                    onClicked: head.opened(modelData.customerId)
                    WinIconLabel {
                        partOfControl: true
                        anchors.verticalCenter: parent.verticalCenter
                        width: Math.min(implicitWidth, day.x - Space.medium)
                        icon: row.modelData.icon
                        iconColor: WinPalette.accentText
                        label: row.modelData.name
                        font: Type.strong
                    }
                    Caption {
                        id: day
                        anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                        text: row.modelData.text
                        Accessible.ignored: true
                    }
                }
            }
            Button {
                visible: text !== ""
                quiet: true
                horizontalPadding: Space.small
                text: head.customers.moreComing
                onClicked: head.customers.showDays()
            }
        }
    }
    WinGroupHeading {
        visible: head.customers.whyEmpty !== ""          // else it stands on the list
        inset: Space.medium
        title: head.customers.heading
    }
    WinEmpty {
        width: parent.width
        visible: head.customers.whyEmpty !== ""
        framed: true
        icon: Icons.customers
        title: head.customers.whyEmpty
        action: head.customers.search.trim() === "" && head.customers.filter === 0 ? "Add customer" : ""
        onActed: head.adding()
    }
}
