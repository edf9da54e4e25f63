pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// Our policies; each opens in the browser.
Dialog {
    id: dialog
    readonly property PolicyPages pages: PolicyPages { onOpened: dialog.close() }
    title: "Policies"
    confirmLabel: ""
    cancelLabel: "Close"
    closePolicy: Dialog.CloseOnEscape | Dialog.CloseOnPressOutside

    Column {
        width: dialog.availableWidth
        spacing: Space.medium
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: "How Tillora handles your data, payments and account."
            color: WinPalette.textSecondary
        }
        EntryList {
            width: parent.width
            height: contentHeight
            focus: true
            model: dialog.pages.titles
            delegate: WinRow {
                id: row
                required property string modelData
                required property int index
                label: modelData
                onClicked: dialog.pages.open(row.index)
                RowLayout {
                    anchors.verticalCenter: parent.verticalCenter
                    width: parent.width
                    spacing: Space.medium
                    Icon {
                        name: [Icons.lock, Icons.policies, Icons.undo, Icons.close, Icons.bin][row.index]
                        color: WinPalette.textSecondary
                    }
                    Label {
                        Layout.fillWidth: true
                        text: row.modelData
                        Accessible.ignored: true
                    }
                    Icon {
                        name: Icons.outside
                        color: WinPalette.textTertiary
                    }
                }
            }
        }
    }
}
