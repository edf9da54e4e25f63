pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// The dishes, categories and stations of the restaurant.
Page {
    id: page
    required property string restaurantId
    property MenuController menu: MenuController { restaurantId: page.restaurantId }
    property int tab: 0                      // dishes, categories, stations
    readonly property real margin: Fit.margin(width, 720, Space.large)
    readonly property var news: ["New dish", "New category", "New station"]
    title: "Menu"
    actions: IconButton {
        visible: page.menu.canEdit
        icon.name: Icons.importFile
        text: "Import menu"
        onClicked: Navigation.push("MenuImportPage", {restaurantId: page.restaurantId})
    }

    function openDish(dishId: string): void {
        Navigation.push("DishPage", {restaurantId, dishId, categoryId: menu.category})
    }
    function openCategory(categoryId: string): void {
        Routes.ask("CategorySheet", {restaurantId, categoryId}, () => {})
    }
    function create(): void {
        if (tab === 2)
            stations.open("")
        else if (tab === 0 && menu.mayAddDish())
            openDish("")
        else
            openCategory("")
    }

    SegmentedTabs {
        id: strip
        x: page.margin
        y: Space.small
        width: parent.width - 2 * x
        plain: true
        options: page.menu.tabs
        selected: page.tab
        onChanged: value => page.tab = value
    }
    Item {
        anchors { top: strip.bottom; topMargin: Space.medium; bottom: foot.top }
        width: parent.width
        clip: true
        Slide {
            index: 0
            current: page.tab
            TextField {
                id: search
                x: page.margin
                width: parent.width - 2 * x
                label: "Search dishes"
                placeholderText: label
                icon: Icons.search
                clearLabel: "Clear search"
                onTextEdited: page.menu.search = text
            }
            Chips {
                id: filters
                anchors { top: search.bottom; topMargin: Space.medium }
                x: 0
                width: parent.width
                height: visible ? implicitHeight : 0
                visible: page.menu.hasCategories
                margin: page.margin
                options: page.menu.filters
                selected: page.menu.category
                onChanged: value => page.menu.category = value
            }
            ListView {
                id: dishes
                anchors { top: filters.bottom; topMargin: Space.small; bottom: parent.bottom }
                width: parent.width
                clip: true
                boundsBehavior: Flickable.StopAtBounds
                reuseItems: true
                model: page.menu.dishes
                delegate: MenuDishRow {
                    width: dishes.width
                    margin: page.margin
                    menu: page.menu
                    onClicked: if (page.menu.canEdit) page.openDish(dishId)
                }
            }
            EmptyState {
                anchors { top: filters.bottom; topMargin: Space.large }
                x: page.margin
                width: parent.width - 2 * x
                visible: page.menu.ready && page.menu.found === 0
                icon: Icons.menu
                title: page.menu.emptyTitle
                message: page.menu.emptyMessage
            }
        }
        Slide {
            index: 1
            current: page.tab
            ScrollPane {
                anchors.fill: parent
                margin: page.margin - Space.large
                below: Space.large
                Repeater {
                    model: page.menu.categories
                    Entry {
                        required property string categoryId
                        required property string name
                        required property string summary
                        required property bool offQr
                        required photo
                        text: name
                        detail: offQr ? `${summary} · Not on QR menu` : summary
                        iconName: Icons.folder
                        inset: page.margin > Space.large
                        leads: page.menu.canEdit
                        onClicked: if (page.menu.canEdit) page.openCategory(categoryId)
                    }
                }
                EmptyState {
                    visible: page.menu.ready && !page.menu.hasCategories
                    icon: Icons.folder
                    title: "No categories yet"
                    message: "Group dishes into categories like Starters, Mains or Drinks. Each category sends its KOTs to a station."
                }
            }
        }
        Slide {
            index: 2
            current: page.tab
            StationsList {
                id: stations
                anchors.fill: parent
                restaurantId: page.restaurantId
            }
        }
    }
    ActionBar {
        id: foot
        visible: page.menu.canEdit && Keyboard.height === 0
        Button {
            width: parent.width
            main: true
            icon.name: Icons.add
            text: page.news[page.tab]
            onClicked: page.create()
        }
    }
}
