import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// Pressed, focused and open controls, and photos.
T.ApplicationWindow {
    visible: true
    color: WinPalette.layer
    ColumnLayout {
        anchors { left: parent.left; top: parent.top; margins: Space.page }
        spacing: Space.large
        RowLayout {
            spacing: Space.medium
            Button { text: "Print bill"; down: true }
            Button { text: "Save"; main: true; down: true }
            Button { text: "Cancel"; quiet: true; down: true }
            IconButton { text: "Saved carts"; icon.name: Icons.saved; down: true }
            LinkButton { text: "Add item note"; down: true }
            Chip { text: "Veg"; down: true }
            CheckBox { text: "Print the KOT"; down: true }
        }
        TextField { label: "Dish"; text: "Paneer"; focus: true }
        RowLayout {
            spacing: Space.medium
            WinPhotoField { url: Qt.resolvedUrl("../dish.jpg"); target: null }
            WinThumb { size: 40; icon: Icons.kitchen; url: Qt.resolvedUrl("../dish.jpg") }
            ToolTip { parent: tipped; visible: true; delay: 0; text: "Saved carts (Ctrl+B)" }
            IconButton { id: tipped; Layout.leftMargin: 80; text: ""; icon.name: Icons.saved }
        }
        Select {
            label: "Station"
            value: 3
            model: ["Main kitchen", "Tandoor", "Bar", "தமிழ்நாடு சமையலறை", "Sweets and desserts of the old town"].map((text, i) => ({value: i + 1, text}))
            Component.onCompleted: popup.open()
        }
    }
}
