pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// How the floor is laid out.
Page {
    id: page
    required property string restaurantId
    property FloorController floor: FloorController { restaurantId: page.restaurantId }
    function addTables(sectionId: string): void { Routes.ask("NewTablesSheet", {restaurantId, sectionId}, () => {}) }
    title: "Sections and tables"
    widest: 1040
    actions: IconButton { icon.name: Icons.add; text: "Add section"; onClicked: page.floor.addSection() }
    ScrollPane {
        anchors { fill: parent; bottomMargin: foot.height }
        margin: Fit.placeMargin(width)
        above: Space.small
        below: Space.large
        EmptyState {
            visible: page.floor.isEmpty
            icon: Icons.tables
            title: "Start with a section, like Indoor or Rooftop. Then add its tables."
            action: "Add a section"
            onActionWanted: page.floor.addSection()
        }
        Repeater {
            model: page.floor.sections
            Column {
                id: section
                required property string sectionId
                required property string name
                required property int count
                required property var tables
                width: parent?.width ?? 0
                bottomPadding: Space.medium
                SectionRule {
                    text: section.name
                    note: section.count
                    IconButton {
                        visible: section.sectionId !== ""
                        icon.name: Icons.more
                        text: `Section options: ${section.name}`
                        onClicked: menu.open()
                        Menu {
                            id: menu
                            options: [{value: "add", text: "Add tables here", icon: Icons.add}, {value: "rename", text: "Rename", icon: Icons.edit},
                                      {value: "delete", text: "Delete section", icon: Icons.bin, danger: true}]
                            onPicked: action => {
                                if (action === "add")
                                    page.addTables(section.sectionId)
                                else if (action === "rename")
                                    page.floor.renameSection(section.sectionId)
                                else
                                    page.floor.deleteSection(section.sectionId)
                            }
                        }
                    }
                }
                Flow {
                    id: grid
                    readonly property int columns: Fit.columns(12, width, 104, 6, 3)
                    readonly property real each: Math.floor((width - (columns - 1) * spacing) / columns)
                    width: parent.width
                    spacing: 6
                    Repeater {
                        model: section.tables
                        LaidTable {
                            width: grid.each
                            onClicked: Routes.ask("TableSheet", {restaurantId: page.restaurantId, tableId}, () => {})
                        }
                    }
                    Button {
                        visible: section.sectionId !== ""
                        width: grid.each
                        height: 84
                        icon.name: Icons.add
                        text: "Add"
                        Accessible.name: "Add tables to this section"
                        onClicked: page.addTables(section.sectionId)
                    }
                }
            }
        }
    }
    ActionBar {
        id: foot
        widest: page.widest
        least: Space.page
        visible: !page.floor.isEmpty
        Button { width: parent.width; main: true; icon.name: Icons.add; text: "Add tables"; onClicked: page.addTables("") }
    }
}
