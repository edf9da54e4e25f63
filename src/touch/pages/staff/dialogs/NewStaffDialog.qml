pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// A name and a role give a code to join with.
Sheet {
    id: dialog
    required property NewStaffForm form
    readonly property bool isKnown: form.places !== ""       // from another restaurant of the same owner
    readonly property var abilities: Array.from(form.abilities)
    full: !form.isKitchen                    // what a role brings has its room: nothing moves when one is picked
    title: form.isKitchen ? "Add a KDS device" : isKnown ? `Add to ${form.restaurant}` : "Add staff"
    confirmLabel: isKnown ? `Add to ${form.restaurant}` : "Make join code"
    canConfirm: form.canCreate
    onConfirmed: form.create()
    Column {
        width: parent.width
        spacing: Space.large
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: dialog.isKnown ? "They keep their login. Tillora on their phone lets them switch between your restaurants, with the role you pick here for this one."
                : dialog.form.isKitchen ? "You get a link and a code for the kitchen tablet, in the Tillora app or the web app. It works once, for the next 9 hours, and that screen then shows only the kitchen display."
                : "You get a link and a code to send them. It works once, on their phone, for the next 9 hours."
            color: Colors.inkSoft
        }
        Label {
            width: parent.width
            visible: dialog.isKnown
            wrapMode: Text.Wrap
            text: `${dialog.form.name} · ${dialog.form.places}`
            font: Type.strong
        }
        FormField {
            visible: !dialog.isKnown
            label: dialog.form.isKitchen ? "Screen name" : "Their name"
            error: dialog.form.error
            TextField {
                width: parent.width
                focus: true
                label: dialog.form.isKitchen ? "Screen name" : "Their name"
                placeholderText: dialog.form.isKitchen ? "e.g. Main kitchen, Bar" : "Full name"
                maximumLength: 60
                text: dialog.form.name
                invalid: dialog.form.error !== ""
                onTextEdited: dialog.form.name = text
                onAccepted: if (dialog.canConfirm) dialog.confirmed()
            }
        }
        FormField {
            visible: !dialog.form.isKitchen
            label: "Role"
            Flow {                           // all of them are seen at once
                width: parent.width
                spacing: Space.small
                Repeater {
                    model: dialog.form.roles
                    Chip {
                        required property var modelData
                        text: modelData.text
                        chosen: modelData.value === dialog.form.role
                        onClicked: dialog.form.role = modelData.value
                    }
                }
            }
        }
        Caption { width: parent.width; visible: !dialog.form.isKitchen; wrapMode: Text.Wrap; text: dialog.form.roleHelp || "Pick what they do. You can change it any time." }
        Card {
            visible: !dialog.form.isKitchen && dialog.form.role !== "" && dialog.form.role !== "kitchen"
            title: "What they can do"
            tag: (dialog.form.custom ? "Custom · " : "") + `${dialog.abilities.length} of ${dialog.form.mostAbilities}`
            Flow {
                width: parent.width
                bottomPadding: Space.medium
                spacing: 6
                Repeater {
                    model: dialog.abilities.slice(0, 8)
                    Tag {
                        required property string modelData
                        text: modelData
                        iconName: Icons.check
                        tone: Tint.Success
                        font: Type.caption
                        margin: 5
                    }
                }
                Tag { text: dialog.abilities.length > 8 ? `+${dialog.abilities.length - 8} more` : ""; font: Type.captionStrong; margin: 5 }
                Caption {
                    width: parent.width
                    visible: dialog.abilities.length === 0
                    wrapMode: Text.Wrap
                    text: "Nothing yet. Tap Customize to pick what they can do."
                }
            }
            Button {
                width: parent.width
                icon.name: Icons.adjust
                text: "Customize what they can do"
                onClicked: dialog.form.customize()
            }
        }
    }
}
