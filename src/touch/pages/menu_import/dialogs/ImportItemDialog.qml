pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One dish of an import, to be put right.
Sheet {
    id: dialog
    required property ImportItemForm form
    title: "Edit item"
    subtitle: form.about
    confirmLabel: "Done"
    removeLabel: "Delete"
    onConfirmed: form.save()
    onRemoveWanted: form.remove()
    component Amount: TextField {
        prefix: dialog.form.symbol.trim() + " "
        inputMethodHints: Qt.ImhFormattedNumbersOnly
        validator: NumberRule {}
    }
    Column {
        width: parent.width
        spacing: Space.large
        FormField {
            label: "Name"
            help: dialog.form.printedAs === "" ? "" : `Printed as "${dialog.form.printedAs}"`
            TextField {
                width: parent.width
                label: "Name"
                text: dialog.form.name
                onTextEdited: dialog.form.name = text
            }
        }
        FormField {
            label: "Category"
            TextField {
                id: category
                width: parent.width
                label: "Category"
                placeholderText: "e.g. Starters"
                text: dialog.form.category
                onTextEdited: dialog.form.category = text
            }
        }
        Rectangle {
            width: parent.width
            height: Math.min(200, names.contentHeight + 2)
            visible: category.activeFocus && names.count > 0
            radius: Size.radius
            color: Colors.raised
            border.color: Colors.line
            ListView {
                id: names
                anchors { fill: parent; margins: 1 }
                clip: true
                model: dialog.form.suggestions
                delegate: Entry {
                    required property string modelData
                    width: names.width
                    implicitHeight: Size.target
                    text: modelData
                    leads: false
                    focusPolicy: Qt.NoFocus
                    onClicked: dialog.form.category = modelData
                }
            }
        }
        Button {
            width: parent.width
            visible: dialog.form.elsewhere !== "" && dialog.form.category !== dialog.form.elsewhere
            text: `Update the one in ${dialog.form.elsewhere} instead`
            onClicked: dialog.form.updateElsewhere()
        }
        Box {
            SwitchRow { text: "Priced by size"; help: "Half / Full, Small / Large …"; value: dialog.form.sized; onChanged: value => dialog.form.sized = value }
        }
        FormField {
            visible: !dialog.form.sized
            label: "Price"
            Amount {
                width: parent.width
                label: "Price"
                text: dialog.form.price
                onTextEdited: dialog.form.price = text
            }
        }
        Column {
            width: parent.width
            visible: dialog.form.sized
            spacing: Space.small
            Repeater {
                model: dialog.form.sizeCount
                Row {
                    id: size
                    required property int index
                    readonly property var typed: dialog.form.sizes[index] ?? {name: "", price: ""}
                    width: parent?.width ?? 0
                    spacing: Space.small
                    TextField {
                        id: sizeName
                        width: (parent.width - drop.width - 2 * Space.small) / 2
                        label: `Size ${size.index + 1}`
                        placeholderText: "Size"
                        text: size.typed.name
                        onTextEdited: dialog.form.setSize(size.index, text, sizePrice.text)
                    }
                    Amount {
                        id: sizePrice
                        width: sizeName.width
                        label: `Price of size ${size.index + 1}`
                        placeholderText: "Price"
                        text: size.typed.price
                        onTextEdited: dialog.form.setSize(size.index, sizeName.text, text)
                    }
                    IconButton {
                        id: drop
                        anchors.verticalCenter: parent.verticalCenter
                        enabled: dialog.form.sizeCount > 2
                        icon.name: Icons.close
                        icon.width: 20
                        text: "Remove size"
                        onClicked: dialog.form.removeSize(size.index)
                    }
                }
            }
            TextButton { visible: dialog.form.sizeCount < 8; icon.name: Icons.add; text: "Add size"; onClicked: dialog.form.addSize() }
        }
        FormField {
            label: "Type"
            SegmentedTabs { options: dialog.form.types; selected: dialog.form.type; onChanged: value => dialog.form.type = value }
        }
        Box {
            SwitchRow { text: "Add this item"; value: dialog.form.adds; onChanged: value => dialog.form.adds = value }
        }
        Label {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: dialog.form.error
            color: Colors.danger
        }
    }
}
