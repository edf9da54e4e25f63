pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Rows copied from a spreadsheet, or the table that an AI chat makes of photos.
Page {
    id: page
    required property bool fromChat
    required property string text
    required property var taken              // (table, text) => …
    title: fromChat ? "Use ChatGPT or Gemini" : "Paste rows"
    tinted: fromChat
    MenuPasteController { id: reader; text: page.text }
    ScrollPane {
        anchors { fill: parent; bottomMargin: foot.height }
        margin: Fit.margin(width, 720, Space.large)
        above: Space.large
        below: Space.large
        spacing: Space.medium
        Label {
            width: parent.width
            visible: !page.fromChat
            wrapMode: Text.Wrap
            text: "Copy rows from Excel or Google Sheets, with the heading row, and paste them here."
            color: Colors.inkSoft
        }
        PasteBox { visible: !page.fromChat; paste: reader; fromChat: false }
        PasteStep {
            visible: page.fromChat
            number: 1
            title: "Copy our instructions"
            Label { width: parent.width; wrapMode: Text.Wrap; text: "They tell the AI to reply with one table: Category, Name, Price, Tax %, Type, HSN, Sizes."; color: Colors.inkSoft }
            Button { chosen: true; icon.name: Icons.copy; text: "Copy instructions"; onClicked: reader.copyInstructions() }
        }
        PasteStep {
            visible: page.fromChat
            number: 2
            title: "Send it with your menu photos"
            Label { width: parent.width; wrapMode: Text.Wrap; text: "Attach photos of each page, paste the instructions, then copy the table it replies with."; color: Colors.inkSoft }
            Row {
                width: parent.width
                spacing: Space.small
                Button { width: (parent.width - parent.spacing) / 2; text: "Open ChatGPT"; onClicked: reader.openChat("https://chatgpt.com") }
                Button { width: (parent.width - parent.spacing) / 2; text: "Open Gemini"; onClicked: reader.openChat("https://gemini.google.com") }
            }
        }
        PasteStep {
            visible: page.fromChat
            number: 3
            title: "Paste the table here"
            active: true
            PasteBox { paste: reader; fromChat: true }
        }
    }
    ActionBar {
        id: foot
        Button {
            width: parent.width
            main: true
            enabled: reader.count > 0
            text: reader.checkLabel
            onClicked: {
                const taken = page.taken, table = reader.table(), text = reader.text
                Navigation.pop()
                taken(table, text)
            }
        }
    }
}
