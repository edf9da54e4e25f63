import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// The type scale, colours and icons.
T.ApplicationWindow {
    id: window
    visible: true
    color: WinPalette.layer

    readonly property QtObject icons: Icons
    readonly property list<string> names: Object.keys(icons).filter(name => icons[name] === name)

    ColumnLayout {
        anchors { fill: parent; margins: Space.page }
        spacing: Space.medium
        Repeater {
            model: [Type.figure, Type.title, Type.strong, Type.body, Type.captionStrong, Type.caption]
            Rectangle {
                id: line
                required property font modelData
                implicitWidth: text.implicitWidth
                implicitHeight: text.implicitHeight
                color: WinPalette.card
                Label {
                    id: text
                    text: "Paneer butter masala ₹1,240.50 gjpqy पनीर"
                    font: line.modelData
                }
            }
        }
        Label { text: "Two lines\nof text"; Layout.fillWidth: true; wrapMode: Text.Wrap }
        Flow {
            Layout.fillWidth: true
            Layout.fillHeight: true
            spacing: Space.small
            Repeater {
                model: window.names
                Row {
                    id: entry
                    required property string modelData
                    spacing: Space.tiny
                    Icon { name: entry.modelData; color: WinPalette.text }
                    Icon { name: entry.modelData; color: WinPalette.text; size: 20 }
                    Icon { name: entry.modelData; color: WinPalette.accent; size: 20; filled: true }
                    Caption { text: entry.modelData; width: 76 }
                }
            }
        }
    }
}
