pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Files, pasted rows and a table to fill in; above them the photos that are being read.
Column {
    id: sources
    required property MenuImportController imports
    property bool hasKeys: false             // of a keyboard
    signal pasteWanted(bool fromChat)
    width: parent?.width ?? 0
    spacing: Space.medium
    Pressable {
        id: latest
        readonly property var scan: sources.imports.latest ?? null
        width: parent.width
        height: about.height + 28
        visible: scan !== null
        text: scan?.title ?? ""
        Accessible.description: scan?.detail ?? ""
        onClicked: sources.imports.openLatest()
        background: Rectangle {
            radius: 8
            color: latest.down ? Colors.fill : Colors.brandSoft
            border.color: Colors.focus
        }
        Column {
            id: about
            anchors { left: parent.left; leftMargin: 14; right: dismiss.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
            spacing: 2
            Label { width: parent.width; wrapMode: Text.Wrap; text: latest.text; font: Type.strong; color: Colors.brandInk; Accessible.ignored: true }
            Caption { width: parent.width; wrapMode: Text.Wrap; text: latest.scan?.detail ?? ""; Accessible.ignored: true }
        }
        IconButton {
            id: dismiss
            readonly property bool can: latest.scan?.canDismiss ?? false
            anchors { right: parent.right; rightMargin: 4; verticalCenter: parent.verticalCenter }
            icon.name: can ? Icons.close : Icons.chevronRight
            icon.width: 20
            text: can ? "Dismiss" : "Open"
            onClicked: can ? sources.imports.dismissLatest() : sources.imports.openLatest()
        }
        FocusRing { shown: latest.visualFocus; around: 8 }
    }
    Label { text: "Or bring a file"; font: Type.section; Accessible.role: Accessible.Heading }
    Grid {
        id: tiles
        readonly property real each: (width - 10) / 2
        readonly property real highest: Math.max(...Array.from(children).map(tile => tile.implicitHeight))
        width: parent.width
        columns: 2
        spacing: 10
        SourceTile { width: tiles.each; height: tiles.highest; iconName: Icons.grid; text: "Excel"; detail: ".xlsx from Excel or Sheets"; onClicked: sources.imports.pickFile(true) }
        SourceTile { width: tiles.each; height: tiles.highest; iconName: Icons.document; text: "CSV"; detail: "From any POS export"; onClicked: sources.imports.pickFile(false) }
        SourceTile { width: tiles.each; height: tiles.highest; iconName: Icons.paste; text: "Paste rows"; detail: "Copied from a sheet"; onClicked: sources.pasteWanted(false) }
        SourceTile { width: tiles.each; height: tiles.highest; iconName: Icons.chat; text: "ChatGPT / Gemini"; detail: "Paste their table"; onClicked: sources.pasteWanted(true) }
    }
    OptionCard {
        iconName: Icons.download
        text: sources.imports.hasDishes ? "Download my menu in Excel" : "Get the Excel template"
        detail: sources.imports.hasDishes ? "Change prices or add rows, then import it back" : "The right columns, with example rows"
        onClicked: sources.imports.shareSheet()
    }
    Caption {
        width: parent.width
        wrapMode: Text.Wrap
        text: "Columns: Category, Name, Price, Tax %, Type (Veg / Non-veg / Egg), HSN, Sizes (Half=180; Full=320). An item already in that category gets the new price."
            + (sources.hasKeys ? " Ctrl+V pastes rows copied from a sheet." : "")
    }
}
