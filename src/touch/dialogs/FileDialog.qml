pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Picks a file of this device; the answer is its path.
Sheet {
    id: dialog
    required property Folder folder
    signal answered(var file)
    subtitle: folder.path
    full: true
    padded: false
    actions: IconButton {
        enabled: dialog.folder.parentPath !== ""
        icon.name: Icons.arrowUp
        text: "Folder above"
        onClicked: dialog.folder.path = dialog.folder.parentPath
    }
    Repeater {
        model: dialog.folder.entries
        Entry {
            id: entry
            required property var modelData
            iconName: modelData.folder ? Icons.folder : Icons.document
            text: modelData.name
            leads: modelData.folder
            onClicked: {
                if (modelData.folder) {
                    dialog.folder.path = modelData.path
                } else {
                    dialog.answered(modelData.path)
                    dialog.accept()
                }
            }
            PhotoThumb {
                visible: url !== ""
                size: 44
                url: entry.modelData.picture
                iconName: Icons.document
            }
        }
    }
    EmptyState {
        visible: dialog.folder.entries.length === 0
        icon: Icons.folder
        title: "Nothing to choose here"
    }
}
