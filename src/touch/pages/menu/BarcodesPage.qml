pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Which dish has which barcode. A scan finds its dish.
Page {
    id: page
    required property string restaurantId
    property BarcodesController controller: BarcodesController { restaurantId: page.restaurantId }
    readonly property real margin: Fit.margin(width, 720, Space.large)
    title: "Barcodes"
    BarcodeListener {
        anchors.fill: parent
        focus: true
        onScanned: code => page.controller.scan(code)
        EmptyState {
            anchors.verticalCenter: parent.verticalCenter
            visible: page.controller.ready && !page.controller.any
            icon: Icons.barcode
            title: "No barcodes yet"
            message: page.controller.canEdit ? "Open a dish in Menu and add the barcode printed on its pack. Scanning it at billing then adds the dish."
                                             : "The owner or manager can add barcodes to dishes in Menu."
        }
        Item {
            anchors.fill: parent
            visible: page.controller.any
            TextField {
                id: search
                x: page.margin
                y: Space.small
                width: parent.width - 2 * x
                label: "Search by dish or barcode"
                placeholderText: label
                icon: Icons.search
                clearLabel: "Clear"
                text: page.controller.search
                onTextEdited: page.controller.search = text
            }
            Caption {
                id: sum
                anchors { top: search.bottom; topMargin: Space.medium }
                x: page.margin
                text: page.controller.summary
            }
            Label {
                anchors { top: sum.bottom; topMargin: 40 }
                x: page.margin
                width: parent.width - 2 * x
                visible: page.controller.found === 0
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                text: `No dish has a barcode matching "${page.controller.search.trim()}".`
                color: Colors.muted
            }
            ListView {
                id: list
                anchors { top: sum.bottom; topMargin: Space.small; bottom: parent.bottom }
                x: page.margin
                width: parent.width - 2 * x
                bottomMargin: Space.large
                spacing: 10
                clip: true
                boundsBehavior: Flickable.StopAtBounds
                model: page.controller.dishes
                delegate: Pressable {
                    id: card
                    required property string dishId
                    required property string name
                    required property string food
                    required property string detail
                    required property var codes
                    required property string plu
                    width: list.width
                    height: words.height + 28
                    text: name
                    onClicked: if (page.controller.canEdit) Navigation.push("DishPage", {restaurantId: page.restaurantId, dishId, categoryId: ""})
                    background: Rectangle { radius: Size.radius; color: card.down || card.hovered ? Colors.fill : Colors.raised; border.color: Colors.line }
                    Column {
                        id: words
                        x: 14
                        y: 14
                        width: parent.width - 28
                        spacing: 10
                        Item {
                            width: parent.width
                            height: texts.height
                            FoodMark { id: mark; y: 3; size: 14; type: card.food }
                            Column {
                                id: texts
                                anchors { left: mark.right; leftMargin: Space.small; right: arrow.left; rightMargin: Space.small }
                                Label { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: card.name; font: Type.strong; Accessible.ignored: true }
                                Caption { width: parent.width; visible: text !== ""; text: card.detail }
                            }
                            Icon {
                                id: arrow
                                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                                visible: page.controller.canEdit
                                name: Icons.chevronRight
                                size: 18
                                color: Colors.quiet
                            }
                        }
                        Flow {
                            width: parent.width
                            spacing: Space.small
                            Repeater {
                                model: card.codes
                                BarcodeChip {
                                    required property var modelData
                                    code: modelData.code
                                    kind: modelData.kind
                                }
                            }
                            BarcodeChip { visible: card.plu !== ""; code: card.plu; kind: "Scale item code" }
                        }
                    }
                    FocusRing { shown: card.visualFocus }
                }
            }
        }
    }
}
