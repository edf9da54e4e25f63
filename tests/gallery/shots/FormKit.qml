import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

T.ApplicationWindow {
    id: window
    visible: true
    color: WinPalette.layer
    ColumnLayout {
        anchors { left: parent.left; right: pane.left; top: parent.top; margins: Space.page }
        spacing: Space.medium
        WinPageHeader { Layout.fillWidth: true; title: "Menu" }
        WinTabs {
            Layout.fillWidth: true
            tabs: [{value: 1, text: "Dishes"}, {value: 2, text: "Categories"}, {value: 3, text: "Stations"}]
            selected: 1
        }
        WinSearchBox { placeholderText: "Search dishes" }
        Row {
            spacing: Space.medium
            Repeater {
                model: ["v", "n", "e", ""]
                WinFoodMark { required property string modelData; type: modelData }
            }
        }
        WinThumb { size: 40; icon: Icons.kitchen }
        WinPhotoField { url: ""; target: null }
    }
    WinSidePane {
        id: pane
        anchors { right: parent.right; top: parent.top; bottom: parent.bottom }
        WinFormFrame {
            anchors.fill: parent
            title: "Edit dish"
            subtitle: "Paneer butter masala"
            saveLabel: "Save dish"
            canRemove: true
            WinField { label: "Name"; text: "Paneer butter masala" }
            WinField { label: "Price"; prefix: "₹"; error: "Enter a price"; help: "With taxes" }
            WinTextBox { label: "Description"; optional: true; help: "Guests read it on the QR menu" }
            WinFormSection {
                title: "Kind"
                subtitle: "Decides its mark on bills and menus"
                WinChips {
                    options: [{value: 1, text: "Veg"}, {value: 2, text: "Non-veg"}, {value: 3, text: "Egg"}]
                    selected: 1
                }
                WinLabeled {
                    label: "Category"
                    Select { width: parent.width; label: "Category"; value: 1; model: [{value: 1, text: "Mains"}] }
                }
                WinSwitchRow { title: "In stock"; subtitle: "Dishes out of stock can't be billed"; value: true }
            }
        }
    }
}
