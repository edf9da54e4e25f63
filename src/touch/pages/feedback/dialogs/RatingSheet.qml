pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What one guest said, and what can be done about it.
Sheet {
    id: sheet
    required property RatingForm form
    readonly property var rating: form.rating
    readonly property bool isBad: rating.rating <= 3
    title: rating.name || "Guest"
    subtitle: rating.source === "" ? rating.age : `${rating.age} · ${rating.source}`
    Column {
        width: parent.width
        spacing: Space.medium
        Label { text: "★".repeat(sheet.rating.rating) + "☆".repeat(5 - sheet.rating.rating); font: Type.sheet; color: sheet.isBad ? Colors.danger : "#d39b12"; Accessible.name: `${sheet.rating.rating} of 5 stars` }
        Flow {
            width: parent.width
            visible: sheet.rating.tags.length > 0
            spacing: 6
            Repeater {
                model: sheet.rating.tags
                Tag { required property string modelData; text: modelData; tone: sheet.isBad ? Tint.Danger : Tint.Success }
            }
        }
        Rectangle {
            width: parent.width
            height: words.height + 24
            visible: sheet.rating.comment !== ""
            radius: Size.radius
            color: Colors.fill
            Label { id: words; x: 12; y: 12; width: parent.width - 24; wrapMode: Text.Wrap; text: `“${sheet.rating.comment}”` }
        }
        Row {
            width: parent.width
            visible: sheet.rating.note !== ""
            spacing: Space.small
            Icon { name: Icons.check; size: 16; color: Colors.brand }
            Caption { width: parent.width - 24; wrapMode: Text.Wrap; text: sheet.rating.noteBy === "" ? sheet.rating.note : `${sheet.rating.note} · ${sheet.rating.noteBy}` }
        }
        Column {
            width: parent.width
            visible: sheet.rating.phone !== ""
            spacing: 6
            Row {
                id: ways
                width: parent.width
                spacing: Space.small
                Button { id: call; width: (ways.width - ways.spacing) / 2; main: true; icon.name: Icons.phone; text: "Call"; onClicked: sheet.form.answered("call") }
                Button { width: call.width; height: call.height; icon.name: Icons.chat; text: "WhatsApp"; onClicked: sheet.form.answered("chat") }
            }
            Caption { width: parent.width; horizontalAlignment: Text.AlignHCenter; text: `${sheet.rating.phone} · ${sheet.rating.wantsCall ? "asked to be called" : "did not ask to be called"}` }
        }
        Box {
            Entry { text: sheet.rating.note === "" ? "Close the loop" : "Edit note"; iconName: Icons.note; ruled: false; onClicked: sheet.form.answered("note") }
            Entry { text: sheet.rating.status === "Done" ? "Not done yet" : "Mark as done"; iconName: sheet.rating.status === "Done" ? Icons.undo : Icons.check; leads: false; ruled: false; onClicked: sheet.form.answered("done") }
        }
    }
}
