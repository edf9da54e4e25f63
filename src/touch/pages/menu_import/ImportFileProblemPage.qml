pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Why a file can't be imported, and what to do about it.
Page {
    id: page
    required property string fileName
    required property var help               // {label, title, steps, onPhones}
    required property var again              // () => the next file is chosen
    title: "Import menu"
    tinted: true
    ScrollPane {
        anchors { fill: parent; bottomMargin: foot.height }
        margin: Fit.margin(width, 720, Space.large)
        above: Space.large
        below: Space.large
        spacing: Space.medium
        Box {
            Entry {
                iconName: Icons.document
                text: page.fileName
                detail: page.help.label
                leads: false
                ruled: false
                enabled: false
            }
        }
        Card {
            title: page.help.title
            Repeater {
                model: page.help.steps
                Label {
                    required property string modelData
                    required property int index
                    width: parent?.width ?? 0
                    height: implicitHeight + Space.small
                    wrapMode: Text.Wrap
                    text: `${index + 1}. ${modelData}`
                }
            }
            Caption {
                width: parent?.width ?? 0
                visible: page.help.onPhones
                wrapMode: Text.Wrap
                text: "On a phone? Open it in Google Sheets, then File → Download → Microsoft Excel (.xlsx)."
            }
        }
    }
    ActionBar {
        id: foot
        Button {
            width: parent.width
            main: true
            text: "Choose another file"
            onClicked: {
                const again = page.again
                Navigation.pop()
                again()
            }
        }
    }
}
