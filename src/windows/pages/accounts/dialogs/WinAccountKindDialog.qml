pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Pages
import Tillora.Windows

// What kind of account is to be added. It opens as soon as it is made, and is gone once it has closed.
Dialog {
    id: dialog
    required property var kinds          // AccountsController.kinds
    signal answered(int kind)
    title: "Add account"
    confirmLabel: ""
    onClosed: destroy()
    Component.onCompleted: open()
    Column {
        width: dialog.availableWidth
        EntryList {
            width: parent.width
            height: contentHeight
            focus: true
            model: dialog.kinds
            delegate: RecordRow {
                id: row
                required property var modelData
                title: modelData.text
                lead: WinThumb { size: 32; tone: Tint.Neutral; icon: row.modelData.icon }
                onClicked: {
                    dialog.answered(modelData.value)
                    dialog.accept()
                }
            }
        }
    }
}
