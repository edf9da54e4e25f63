pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// The categories of the menu, one below the other.
Item {
    id: rail
    required property CounterController controller
    readonly property CounterMenu menu: controller.menu
    implicitWidth: 208
    Label {
        id: heading
        x: Space.page
        y: 22                            // in line with the search beside it
        text: "Categories"
        font: Type.strong
        Accessible.role: Accessible.Heading
    }
    Connections {
        target: rail.controller
        function onOpened(): void { list.positionViewAtBeginning() }
    }
    EntryList {
        id: list
        anchors { fill: parent; leftMargin: Space.small; rightMargin: Space.small + 1; topMargin: heading.y + heading.height + Space.small }
        model: rail.menu.categories
        delegate: WinRow {
            id: row
            required property string categoryId
            required property string name
            required property int count
            implicitHeight: 36
            label: `${name} · ${row.count}`
            selected: rail.menu.category === categoryId
            onClicked: rail.menu.pick(categoryId)
            Label {
                width: parent.width - figure.width - Space.small
                height: parent.height
                text: row.name
                font: row.selected ? Type.strong : Type.body
                Accessible.ignored: true
            }
            Label {
                id: figure
                anchors.right: parent.right
                height: parent.height
                text: row.count
                color: WinPalette.textSecondary
                font: Type.caption
                Accessible.ignored: true
            }
        }
    }
    Divider {
        anchors.right: parent.right
        height: parent.height
        vertical: true
    }
}
