pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// Picks the restaurant to work in.
Dialog {
    id: dialog
    required property ShellController controller
    title: "Your restaurants"
    maximumWidth: 440
    confirmLabel: ""
    cancelLabel: ""
    closePolicy: Dialog.CloseOnEscape | Dialog.CloseOnPressOutside
    Column {
        width: dialog.availableWidth
        spacing: Space.small
        EntryList {
            width: parent.width
            height: Math.min(contentHeight, 0.8 * (dialog.window?.height ?? 0) - 160)
            focus: true
            model: dialog.controller.restaurants
            delegate: WinRow {
                id: row
                required property var modelData
                readonly property bool isActive: modelData.id === dialog.controller.restaurantId
                implicitHeight: 56
                label: modelData.name
                selected: isActive
                onClicked: {
                    dialog.close()
                    if (!isActive)
                        dialog.controller.switchRestaurant(modelData.id)
                }
                RowLayout {
                    width: parent.width
                    height: parent.height
                    spacing: Space.medium
                    WinMonogram { text: row.modelData.initials; accent: row.isActive }
                    Column {
                        Layout.fillWidth: true
                        Label {
                            width: parent.width
                            text: row.modelData.name
                            font: Type.strong
                        }
                        Caption {
                            width: parent.width
                            text: row.modelData.place
                        }
                    }
                    Icon {
                        visible: row.isActive
                        name: Icons.check
                        color: WinPalette.accentText
                    }
                }
            }
        }
        Divider { width: parent.width; visible: add.visible }
        Button {
            id: add
            visible: dialog.controller.canAddRestaurant
            quiet: true
            text: "Add restaurant"
            icon.name: Icons.add
            onClicked: {
                dialog.close()
                dialog.controller.addRestaurant()
            }
        }
    }
}
