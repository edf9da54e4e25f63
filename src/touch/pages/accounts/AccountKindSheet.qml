pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Touch

// What kind of account is to be added.
Sheet {
    id: sheet
    required property var kinds              // AccountsController.kinds
    signal answered(int kind)
    title: "Add account"
    padded: false
    Repeater {
        model: sheet.kinds
        Entry {
            required property var modelData
            iconName: modelData.icon
            text: modelData.text
            ruled: false
            onClicked: {
                sheet.answered(modelData.value)
                sheet.accept()
            }
        }
    }
}
