pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Picks a file of this device; the answer is its path, or those of `several`.
Sheet {
    id: dialog
    required property Folder folder
    property bool several: false
    property var chosen: []                  // of several: their paths
    signal answered(var file)
    subtitle: folder.path
    full: true
    confirmLabel: several ? `Choose ${chosen.length === 1 ? "1 file" : `${chosen.length} files`}` : ""
    canConfirm: chosen.length > 0
    onConfirmed: answer(chosen)
    actions: IconButton {
        enabled: dialog.folder.parentPath !== ""
        icon.name: Icons.arrowUp
        text: "Folder above"
        onClicked: dialog.folder.path = dialog.folder.parentPath
    }

    function take(entry: var): void {
        if (entry.folder) {
            folder.path = entry.path
        } else if (several) {
            chosen = chosen.includes(entry.path) ? chosen.filter(path => path !== entry.path) : [...chosen, entry.path]
        } else {
            answer(entry.path)
        }
    }
    function answer(files: var): void {
        answered(files)
        accept()
    }

    list: ListView {
        id: entries
        clip: true
        bottomMargin: Space.large
        boundsBehavior: Flickable.DragOverBounds
        flickableDirection: Flickable.VerticalFlick
        T.ScrollBar.vertical: ScrollBar {}
        model: dialog.folder.entries
        delegate: Entry {
            id: entry
            required property var modelData
            width: entries.width
            iconName: modelData.folder ? Icons.folder : Icons.document
            text: modelData.name
            leads: modelData.folder
            tag: dialog.chosen.includes(modelData.path) ? "Chosen" : ""
            onClicked: dialog.take(modelData)
            PhotoThumb {
                parent: entry
                x: Space.large
                anchors.verticalCenter: parent.verticalCenter
                visible: url !== ""
                size: 38
                url: entry.modelData.picture
                iconName: Icons.document
            }
        }
        EmptyState {
            visible: entries.count === 0
            icon: Icons.folder
            title: "Nothing to choose here"
        }
    }
}
