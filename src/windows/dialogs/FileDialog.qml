pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// Picks a file of this computer; the answer is its path, or those of `several`.
Dialog {
    id: dialog
    required property Folder folder
    property bool several: false
    property var chosen: []              // of several: their paths
    signal answered(var file)
    maximumWidth: 560
    confirmLabel: several ? `Choose ${chosen.length === 1 ? "1 file" : `${chosen.length} files`}` : ""
    canConfirm: chosen.length > 0
    onConfirmed: answer(chosen)

    function take(entry: var): void {
        if (entry.folder)
            folder.path = entry.path
        else if (several)
            chosen = chosen.includes(entry.path) ? chosen.filter(path => path !== entry.path) : [...chosen, entry.path]
        else
            answer(entry.path)
    }
    function answer(files: var): void {
        answered(files)
        accept()
    }

    Column {
        width: dialog.availableWidth
        spacing: Space.small
        RowLayout {
            width: parent.width
            IconButton {
                icon.name: Icons.arrowUp
                text: "Folder above"
                enabled: dialog.folder.parentPath !== ""
                onClicked: dialog.folder.path = dialog.folder.parentPath
            }
            Label {
                Layout.fillWidth: true
                elide: Text.ElideLeft
                text: dialog.folder.path
                color: WinPalette.textSecondary
            }
        }
        Divider { width: parent.width }
        EntryList {
            width: parent.width
            height: 360
            focus: true
            model: dialog.folder.entries
            delegate: WinRow {
                id: row
                required property var modelData
                label: modelData.name
                selected: dialog.chosen.includes(modelData.path)
                onClicked: dialog.take(modelData)
                RowLayout {
                    anchors.verticalCenter: parent.verticalCenter
                    width: parent.width
                    spacing: Space.medium
                    WinThumb {
                        size: 28
                        icon: row.modelData.folder ? Icons.folder : Icons.document
                        url: row.modelData.picture
                    }
                    Label {
                        Layout.fillWidth: true
                        text: row.modelData.name
                    }
                }
            }
            WinEmpty {
                anchors.fill: parent
                visible: dialog.folder.entries.length === 0
                title: "Nothing to choose here"
            }
        }
    }
}
