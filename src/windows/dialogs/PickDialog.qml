pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// One of a list, which can be searched when it is long. The answer is its place in the list.
Dialog {
    id: dialog
    required property var items          // [{text, trailing}]
    readonly property var shown: {
        const query = search.text.trim().toLowerCase()
        return items.map((item, index) => ({text: item.text, trailing: item.trailing ?? "", index}))
                    .filter(item => item.text.toLowerCase().includes(query))
    }
    signal answered(var index)
    maximumWidth: 440
    confirmLabel: ""
    closePolicy: Dialog.CloseOnEscape | Dialog.CloseOnPressOutside

    function pick(index: int): void {
        answered(index)
        accept()
    }

    Column {
        width: dialog.availableWidth
        spacing: Space.small
        Keys.onUpPressed: if (search.visible) search.forceActiveFocus()
        WinSearchBox {
            id: search
            width: parent.width
            visible: dialog.items.length > 8
            focus: visible
            onAccepted: if (dialog.shown.length === 1) dialog.pick(dialog.shown[0].index)
            Keys.onDownPressed: list.go(0)
        }
        EntryList {
            id: list
            width: parent.width
            height: Math.min(contentHeight, 560 - 160)
            visible: count > 0
            focus: !search.visible
            model: dialog.shown
            delegate: WinRow {
                id: row
                required property var modelData
                label: modelData.text
                onClicked: dialog.pick(modelData.index)
                RowLayout {
                    anchors.verticalCenter: parent.verticalCenter
                    width: parent.width
                    spacing: Space.medium
                    Label {
                        Layout.fillWidth: true
                        text: row.modelData.text
                    }
                    Caption { text: row.modelData.trailing }
                }
            }
        }
        Label {
            visible: list.count === 0
            padding: Space.medium
            text: "No matches"
            color: WinPalette.textSecondary
        }
    }
}
