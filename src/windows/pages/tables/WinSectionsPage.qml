pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// How the floor is laid out.
FocusScope {
    id: page
    required property string restaurantId
    property FloorController floor: FloorController { restaurantId: page.restaurantId }
    function addTables(sectionId: string): void { newTables.createObject(page, {restaurantId, sectionId}) }
    Component { id: newTables; NewTablesDialog {} }
    Component { id: oneTable; TableEditDialog {} }

    ScrollPane {
        anchors.fill: parent
        margin: Space.page
        above: Space.page
        below: Space.page
        spacing: Space.large
        WinPageHeader {
            width: parent.width
            title: "Sections and tables"
            subtitle: page.floor.subtitle
            Button { icon.name: Icons.add; text: "Add section"; onClicked: page.floor.addSection() }
            Button { visible: !page.floor.isEmpty; main: true; icon.name: Icons.add; text: "Add tables"; onClicked: page.addTables("") }
        }
        WinCard {
            width: parent.width
            visible: page.floor.isEmpty
            contentItem: Column {
                WinEmpty {
                    width: parent.width
                    icon: Icons.tables
                    title: "No sections yet"
                    message: "Start with a section, like Indoor or Rooftop. Then add its tables."
                }
                Button {
                    anchors.horizontalCenter: parent.horizontalCenter
                    main: true
                    icon.name: Icons.add
                    text: "Add a section"
                    onClicked: page.floor.addSection()
                }
                Item { width: 1; height: 28 }
            }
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
                spacing: Space.small
                WinGroupLabel {
                    title: section.name
                    note: section.count
                    IconButton {
                        id: options
                        visible: section.sectionId !== ""
                        icon.name: Icons.more
                        text: `Section options: ${section.name}`
                        onClicked: menu.openAt(options)
                    }
                }
                Menu {
                    id: menu
                    MenuItem { text: "Add tables here"; icon.name: Icons.add; onTriggered: page.addTables(section.sectionId) }
                    MenuItem { text: "Rename"; icon.name: Icons.edit; onTriggered: page.floor.renameSection(section.sectionId) }
                    MenuLine {}
                    MenuItem { text: "Delete section"; icon.name: Icons.bin; danger: true; onTriggered: page.floor.deleteSection(section.sectionId) }
                }
                WinTileGrid {
                    tileWidth: 120
                    tileHeight: 96
                    Repeater {
                        model: section.tables
                        LaidTable { onClicked: oneTable.createObject(page, {restaurantId: page.restaurantId, tableId}) }
                    }
                    AddTile { visible: section.sectionId !== ""; caption: "Add"; text: "Add tables to this section"; onClicked: page.addTables(section.sectionId) }
                }
            }
        }
        WinTileGrid {
            visible: !page.floor.isEmpty
            tileWidth: 120
            tileHeight: 96
            AddTile { caption: "Add section"; text: "Add a section"; onClicked: page.floor.addSection() }
        }
    }
}
