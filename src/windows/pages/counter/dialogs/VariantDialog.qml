pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// Asks for the size and options of a dish. Enter adds it as it is chosen.
Dialog {
    id: dialog
    required property VariantForm form
    readonly property bool takesEnterAtOnce: true        // "biryani", Enter, Enter: in its usual size
    maximumWidth: 480
    maximumHeight: 720
    title: form.name
    header: DialogHead {
        title: dialog.title
        before: WinFoodMark {
            anchors.verticalCenter: parent.verticalCenter
            visible: type !== ""
            type: dialog.form.foodType
        }
    }
    cancelLabel: "Close"
    confirmLabel: form.addLabel
    confirmKey: "Enter"
    canConfirm: form.canAdd
    onConfirmed: form.add()

    ScrollPane {
        anchors { fill: parent; leftMargin: -margin; rightMargin: -margin }
        margin: Space.medium                 // for the scroll bar
        Repeater {
            model: dialog.form.groups
            Column {
                id: group
                required property var modelData
                required property int index
                width: parent.width
                spacing: 6
                GroupCaption {
                    width: parent.width
                    wrapMode: Text.Wrap
                    topPadding: group.index > 0 ? Space.medium : 0
                    text: group.modelData.title
                }
                Repeater {
                    model: group.modelData.options
                    VariantOptionTile {
                        required property var modelData
                        required property int index
                        width: parent.width
                        text: modelData.name
                        price: modelData.price
                        isSize: group.modelData.isSize
                        chosen: dialog.form.chosen[group.modelData.place] === modelData.id
                        focus: group.index === 0 && index === 0
                        onClicked: dialog.form.toggle(group.modelData.place, modelData.id)
                    }
                }
            }
        }
    }
}
