pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What of a supplier's bill leaves the stock again: goods that went back, or a bill that is cancelled.
Sheet {
    id: sheet
    required property StockBackForm form
    title: form.title
    subtitle: form.intro
    danger: form.cancels
    unsaved: form?.unsaved ?? false         // also while it goes
    confirmLabel: form.saveLabel
    onConfirmed: form.save()
    pinned: Label {
        width: parent?.width ?? 0
        visible: text !== ""
        bottomPadding: Space.medium
        wrapMode: Text.Wrap
        text: sheet.form.error
        color: Colors.danger
    }
    Column {
        width: parent.width
        spacing: Space.small
        Repeater {
            model: sheet.form.choices
            Column {
                id: way
                required property var modelData
                width: parent?.width ?? 0
                spacing: Space.small
                OptionCard {
                    exclusive: true
                    chosen: way.modelData.value === sheet.form.choice
                    iconName: way.modelData.icon
                    text: way.modelData.text
                    detail: way.modelData.detail
                    onClicked: sheet.form.choice = way.modelData.value
                }
                Box {                        // below the choice that asks for it
                    visible: way.modelData.value === "some" && sheet.form.choice === "some"
                    Repeater {
                        model: sheet.form.lines.length
                        BatchLine {
                            required property int index
                            line: sheet.form.lines[index]
                            removable: false
                            onChanged: text => sheet.form.setQuantity(index, text)
                        }
                    }
                }
            }
        }
    }
}
