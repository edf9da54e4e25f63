import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// Where a person can go, in which restaurant they are, and what the cloud has.
Item {
    id: pane
    required property ShellController shell
    required property bool compact
    signal toggled()
    signal switcherWanted()
    signal newBillWanted()
    width: compact ? 56 : 280
    Behavior on width { NumberAnimation { duration: Motion.move; easing.type: Easing.OutCubic } }
    Accessible.role: Accessible.Pane
    Accessible.name: "Navigation"

    ColumnLayout {
        anchors { fill: parent; leftMargin: 4; rightMargin: 4; bottomMargin: Space.small }
        spacing: 0
        PaneEntry {
            Layout.preferredWidth: 48
            label: pane.compact ? "Open navigation" : "Close navigation"
            icon.name: Icons.pane
            compact: true
            onClicked: pane.toggled()
        }
        PaneEntry {
            Layout.fillWidth: true
            Layout.preferredHeight: 48
            label: pane.shell.restaurantName
            hint: pane.shell.place
            compact: pane.compact
            leftPadding: 8
            rightPadding: 32             // for the switcher's symbol
            mark: monogram
            onClicked: pane.switcherWanted()
            WinMonogram {
                id: monogram
                anchors.verticalCenter: parent.verticalCenter
                text: pane.shell.initials
                accent: true
            }
            Icon {
                anchors { right: parent.right; rightMargin: -20; verticalCenter: parent.verticalCenter }
                visible: !pane.compact
                name: Icons.switcher
                color: WinPalette.textSecondary
            }
        }
        Button {
            id: newBill
            Layout.fillWidth: true
            Layout.margins: 8
            Layout.preferredHeight: Space.entry
            visible: pane.shell.canBill && pane.shell.hasCounter
            main: true
            horizontalPadding: pane.compact ? 0 : Space.medium
            text: pane.compact ? "" : "New bill"
            icon.name: Icons.add
            key: pane.compact ? "" : "Ctrl+N"
            Accessible.name: "New bill"
            onClicked: pane.newBillWanted()
            Tip { beside: pane.compact; wanted: newBill.hovered; text: "New bill (Ctrl+N)" }
        }
        PlaceList {
            Layout.fillWidth: true
            Layout.fillHeight: true
            model: pane.shell.destinations
            current: pane.shell.current
            compact: pane.compact
            onChosen: place => pane.shell.go(place)
        }
        Divider {
            Layout.fillWidth: true
            Layout.leftMargin: 8
            Layout.rightMargin: 8
            Layout.bottomMargin: 4
        }
        PaneEntry {
            Layout.fillWidth: true
            Layout.preferredHeight: Math.max(48, implicitHeight)
            label: pane.shell.syncLabel
            hint: pane.shell.syncHint
            hintLines: 2
            icon.name: pane.shell.syncIcon
            icon.color: WinPalette[pane.shell.syncTone]
            compact: pane.compact
            onClicked: pane.shell.syncNow()
        }
        PaneEntry {
            Layout.fillWidth: true
            label: "Settings"
            icon.name: Icons.settings
            selected: pane.shell.current === "settings"
            compact: pane.compact
            onClicked: pane.shell.go("settings")
        }
    }
}
