pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// The dishes, categories and stations of the restaurant, and the form of the chosen dish.
FocusScope {
    id: page
    required property string restaurantId
    property MenuController menu: MenuController { restaurantId: page.restaurantId }
    property int tab: 0                  // dishes, categories, stations
    readonly property alias pages: both

    function find(): void {
        tab = 0
        tools.find()
    }
    function openDish(dishId: string): void {
        both.open("WinDishForm", {restaurantId: restaurantId, dishId, categoryId: menu.category})
    }
    function openCategory(categoryId: string): void {
        categoryDialog.createObject(page, {restaurantId: restaurantId, categoryId})
    }

    Component { id: categoryDialog; WinCategoryDialog {} }
    ListAndForm {
        id: both
        anchors.fill: parent
        focus: true
        Item {
            anchors { fill: parent; margins: Space.page }
            WinPageHeader {
                id: header
                width: parent.width
                title: "Menu"
                Button {
                    visible: page.menu.canEdit
                    icon.name: Icons.importFile
                    text: "Import from Excel"
                    onClicked: MenuImport.open(page, page.restaurantId)
                }
                Button {
                    visible: page.menu.canEdit
                    icon.name: Icons.folder
                    text: "New category"
                    onClicked: page.openCategory("")
                }
                Button {
                    main: true
                    visible: page.menu.canEdit
                    icon.name: Icons.add
                    text: "New dish"
                    onClicked: page.menu.mayAddDish() ? page.openDish("") : page.openCategory("")
                }
            }
            WinTabs {
                id: strip
                anchors { top: header.bottom; topMargin: Space.tiny }
                tabs: page.menu.tabs
                selected: page.tab
                onChanged: value => page.tab = value
            }
            Item {
                anchors { top: strip.bottom; topMargin: Space.medium; bottom: parent.bottom }
                width: parent.width
                visible: page.tab === 0
                WinFilterBar {
                    id: tools
                    placeholderText: "Search dishes"
                    options: page.menu.filters
                    selected: page.menu.category
                    onChanged: category => page.menu.category = category
                    onSearched: text => page.menu.search = text
                    onSearchLeft: isDone => dishes.goToFirst(isDone)
                }
                DishTable {
                    id: dishes
                    anchors { top: tools.bottom; topMargin: Space.medium }
                    width: parent.width
                    height: Math.min(implicitHeight, parent.height - y)
                    visible: page.menu.found > 0
                    menu: page.menu
                    chosen: both.shown?.dishId ?? ""
                    onOpened: dishId => page.openDish(dishId)
                }
                WinEmpty {
                    anchors { top: tools.bottom; topMargin: Space.medium }
                    width: parent.width
                    visible: page.menu.ready && page.menu.found === 0
                    framed: true
                    icon: Icons.menu
                    title: page.menu.emptyTitle
                    message: page.menu.emptyMessage
                    action: !page.menu.canEdit || page.menu.search.trim() !== "" ? "" : page.menu.hasCategories ? "New dish" : "New category"
                    onActed: page.menu.hasCategories ? page.openDish("") : page.openCategory("")
                }
            }
            Item {
                id: place
                anchors { top: strip.bottom; topMargin: Space.medium; bottom: parent.bottom }
                width: parent.width
                Repeater {
                    model: page.tab === 1 ? 1 : 0        // made when somebody looks at them, so that the dishes show sooner
                    ScrollPane {
                        width: place.width
                        height: place.height
                        WinCategoriesList {
                            menu: page.menu
                            onOpened: categoryId => page.openCategory(categoryId)
                        }
                    }
                }
                Repeater {
                    model: page.tab === 2 ? 1 : 0
                    ScrollPane {
                        width: place.width
                        height: place.height
                        spacing: Space.medium
                        Button {
                            visible: page.menu.canEdit
                            icon.name: Icons.add
                            text: "Add station"
                            onClicked: stations.open("")
                        }
                        WinStationsList {
                            id: stations
                            restaurantId: page.restaurantId
                        }
                    }
                }
            }
        }
    }
}
