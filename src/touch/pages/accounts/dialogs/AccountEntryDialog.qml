pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One entry of an account: how much, when and why, and where it can be changed.
Sheet {
    id: sheet
    required property AccountEntryForm form
    title: form.title
    pinned: Column {
        width: parent?.width ?? 0
        spacing: Space.small
        Flow {
            id: ways
            readonly property int count: sheet.form.ways.length
            width: parent.width
            spacing: Space.small
            Repeater {
                model: sheet.form.ways
                Button {
                    required property var modelData
                    required property int index
                    width: index % 2 === 0 && index === ways.count - 1 ? ways.width : (ways.width - ways.spacing) / 2
                    icon.name: modelData.icon
                    text: modelData.text
                    onClicked: sheet.form.go(modelData.value)
                }
            }
        }
        Button { width: parent.width; visible: sheet.form.canReverse; danger: true; icon.name: Icons.undo; text: "Reverse this entry"; onClicked: sheet.form.reverse() }
    }
    Column {
        width: parent.width
        spacing: Space.medium
        Label {
            width: parent.width
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: 20
            text: sheet.form.amount
            font { family: Type.family; pixelSize: Type.figure.pixelSize; weight: Font.Bold; letterSpacing: -0.8; strikeout: sheet.form.reversed }
            color: sheet.form.reversed ? Colors.muted : sheet.form.came ? Colors.brand : Colors.ink
            Tag { anchors { right: parent.right; verticalCenter: parent.verticalCenter } text: sheet.form.tag; tone: sheet.form.reversed ? Tint.Danger : Tint.Warning }
        }
        Column {
            width: parent.width
            Repeater {
                model: sheet.form.facts
                Item {
                    id: fact
                    required property var modelData
                    width: parent?.width ?? 0
                    height: Math.max(name.height, value.height) + 16
                    Divider { }
                    Label { id: name; y: 8; width: 96 * Type.scale; text: fact.modelData.text; font: Type.small; color: Colors.muted }
                    Label { id: value; anchors { left: name.right; right: parent.right } y: 8; horizontalAlignment: Text.AlignRight; wrapMode: Text.Wrap; text: Fit.parts(fact.modelData.value); font: Type.small }
                }
            }
        }
        Rectangle {
            width: parent.width
            height: about.height + 24
            radius: Size.radius
            color: Colors.fill
            Label { id: about; x: 14; y: 12; width: parent.width - 28; wrapMode: Text.Wrap; text: sheet.form.about; font: Type.caption; color: Colors.inkSoft }
        }
    }
}
