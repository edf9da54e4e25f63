import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// Every small control in its states.
T.ApplicationWindow {
    id: window
    property bool busy: true
    visible: true
    color: WinPalette.layer

    readonly property var stations: [{value: 1, text: "Main kitchen"}, {value: 2, text: "Bar"}]

    component Line: RowLayout {
        spacing: Space.medium
    }

    ColumnLayout {
        anchors { left: parent.left; top: parent.top; margins: Space.page }
        spacing: Space.large
        Line {
            Button { text: "Print bill"; icon.name: Icons.printer; key: "F8" }
            Button { text: "Save"; main: true; icon.name: Icons.check; key: "Enter" }
            Button { text: "Cancel"; quiet: true }
            Button { text: "Cancel expense"; danger: true }
            Button { text: "Delete"; main: true; danger: true }
            Button { id: focused; text: "With focus" }
            Button { text: "Cut off when there is little space"; icon.name: Icons.note; Layout.preferredWidth: 160 }
        }
        Line {
            Button { text: "Save"; main: true; enabled: false }
            Button { text: "Add bill note"; icon.name: Icons.note; enabled: false }
            IconButton { text: "Saved carts"; icon.name: Icons.saved }
            IconButton { text: "Quick add"; icon.name: Icons.quick; checked: true }
            IconButton { text: "Delete"; icon.name: Icons.bin; enabled: false }
            LinkButton { text: "Add item note" }
            LinkButton { text: "Remove photo"; danger: true }
            Chip { text: "Veg"; chosen: true }
            Chip { text: "Non-veg" }
            Chip { text: "Egg"; enabled: false }
            WinKbd { label: "F2" }
        }
        Line {
            WinSearchBox { placeholderText: "Search dishes"; key: "F2" }
            TextField { label: "Dish"; text: "Paneer butter masala" }
            TextField { label: "Price"; text: "240"; prefix: "₹"; suffix: "per plate"; invalid: true }
        }
        Line {
            WinSearchBox { text: "Paneer" }
            TextField { label: "Phone"; placeholderText: "Phone"; enabled: false }
            Select { label: "Station"; model: window.stations; value: 2 }
        }
        Line {
            TextArea { label: "Note"; placeholderText: "For the kitchen" }
            TextArea { label: "Note"; text: "Less spicy, no onions.\nServe the rice first.\n\nCall before it leaves.\nGate 2." ; maxLines: 3 }
            ColumnLayout {
                Select { label: "Station"; model: window.stations }
                Select { label: "Station"; model: window.stations; value: 1; invalid: true }
            }
        }
        Line {
            CheckBox { text: "Print the KOT" }
            CheckBox { text: "Print the KOT"; value: true }
            CheckBox { text: "Print the KOT"; value: true; enabled: false }
            RadioButton { text: "Cash" }
            RadioButton { text: "UPI"; chosen: true }
            Switch { label: "Round off" }
            Switch { label: "Round off"; value: true }
            Switch { label: "Round off"; value: true; enabled: false }
        }
        Line {
            WinSegmented {
                segments: [{value: 1, text: "Billing"}, {value: 2, text: "Takeaway"}, {value: 3, text: "Delivery"}, {value: 4, text: "Dine-in"}]
                selected: 2
            }
            WinSegmented {
                segments: [{value: 1, text: "Grid", icon: Icons.grid}, {value: 2, text: "List", icon: Icons.list}, {value: 3, text: "Pictures", icon: Icons.picture}]
                selected: 1
                iconsOnly: true
            }
            WinStepper { value: 2 }
            WinStepper { value: 1; min: 1; removes: true }
            WinStepper { value: 1; min: 1; max: 5; unit: "copies" }
        }
        Line {
            WinBadge { text: "Draft" }
            WinBadge { text: "Paid"; tone: Tint.Success }
            WinBadge { text: "Due"; tone: Tint.Warning }
            WinBadge { text: "Cancelled"; tone: Tint.Danger }
            WinBadge { text: "Online"; tone: Tint.Info }
            CountBadge { count: 6 }
            CountBadge { count: 128 }
            Repeater {
                model: 5
                WinDot { required property int index; tone: index }
            }
        }
        Line {
            WinMonogram { text: "SR"; accent: true }
            WinMonogram { text: "RK"; round: true }
            ProgressRing {}
            ProgressBar { label: "Sending"; value: 0.4 }
            WinIconLabel { icon: Icons.clock; label: "Served in 12 minutes" }
            WinAmount { text: "₹1,240.50" }
            WinAmount { text: "₹1,240.50"; struck: true }
        }
    }
    Component.onCompleted: focused.forceActiveFocus(Qt.TabFocusReason)
}
