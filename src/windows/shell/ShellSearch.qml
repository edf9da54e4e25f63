pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// Finds pages and settings by their names.
TextField {
    id: box
    required property ShellController controller
    readonly property var found: {
        const query = text.trim().toLowerCase()
        return (controller?.searchEntries ?? []).filter(entry => entry.title.toLowerCase().includes(query))
    }
    implicitWidth: 460
    label: "Search pages and settings"
    placeholderText: label
    icon: Icons.search
    key: "Ctrl+F"

    function choose(entry: var): void {
        if (!entry)
            return
        text = ""
        focus = false
        entry.setting === "" ? controller.go(entry.destination) : controller.openSetting(entry.setting)
    }

    onTextEdited: list.currentIndex = 0
    onAccepted: choose(found[list.currentIndex])
    Keys.onDownPressed: list.currentIndex = Math.min(list.currentIndex + 1, list.count - 1)
    Keys.onUpPressed: list.currentIndex = Math.max(list.currentIndex - 1, 0)
    Keys.onEscapePressed: {
        text = ""
        focus = false
    }
    Shortcut {
        sequences: ["Ctrl+F", "Ctrl+E"]
        onActivated: box.forceActiveFocus(Qt.ShortcutFocusReason)
    }
    T.Popup {
        y: box.height + Space.tiny
        width: box.width
        height: Math.min(list.contentHeight, 9.5 * 36) + 2 * padding
        padding: Space.tiny
        visible: box.activeFocus && box.found.length > 0
        closePolicy: T.Popup.NoAutoClose
        background: Flyout {}
        ListView {
            id: list
            anchors.fill: parent
            clip: true
            model: box.found
            boundsBehavior: Flickable.StopAtBounds
            highlightMoveDuration: 0
            delegate: WinRow {
                id: row
                required property var modelData
                required property int index
                width: ListView.view.width
                implicitHeight: 36
                focusPolicy: Qt.NoFocus
                label: modelData.title
                selected: ListView.isCurrentItem
                onClicked: box.choose(modelData)
                RowLayout {
                    width: parent.width
                    height: parent.height
                    Label {
                        Layout.fillWidth: true
                        text: row.modelData.title
                    }
                    Caption { text: row.modelData.kind }
                }
            }
        }
    }
}
