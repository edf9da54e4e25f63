import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Where a table is pasted; below it stands what was found in it.
Column {
    id: box
    required property MenuPasteController paste
    required property bool fromChat
    width: parent?.width ?? 0
    spacing: Space.small
    Row {
        x: -Space.medium
        TextButton { icon.name: Icons.paste; text: "Paste"; onClicked: box.paste.paste() }
        TextButton { visible: !box.fromChat; text: "Show an example"; onClicked: box.paste.showExample() }
    }
    TextArea {
        label: "Rows"
        lines: Math.max(6, Math.min(12, text.split("\n").length))
        placeholderText: box.fromChat ? "| Category | Name | Price | Type | Sizes |" : "Category\tName\tPrice\tTax %\tType"
        text: box.paste.text
        onTextEdited: box.paste.text = text
    }
    Remark {
        iconName: box.paste.sure ? Icons.check : Icons.info
        text: box.paste.found
        ink: box.paste.sure ? Colors.brand : Colors.muted
    }
}
