import QtQuick
import Tillora.Kit
import Tillora.Windows

// What stands where a list or a record would be: why there is none and what to do. In place of a page's list it is `framed`, as wide
// as the list, begins where the first row would be, and has the button that makes the first entry.
Item {
    id: empty
    property string icon
    property string title                // its first sentence is bold …
    property string message              // … and what else it says stands here, unless the page says something
    readonly property int end: title.indexOf(". ") + 1
    readonly property string rest: message || end === 0 ? message : title.slice(end + 1)
    property bool framed: false
    property string action               // the page's main one; empty: there is none, or not for this person
    property string actionIcon: Icons.add
    signal acted()
    implicitWidth: 280
    implicitHeight: texts.height + 2 * 28
    TextMetrics { id: measure; font: Type.body; text: empty.rest }
    CardSurface { anchors.fill: parent; visible: empty.framed }
    Column {
        id: texts
        anchors.centerIn: parent
        width: Math.min(360, parent.width - 2 * Space.large)
        spacing: Space.tiny
        Icon {
            anchors.horizontalCenter: parent.horizontalCenter
            visible: empty.icon !== ""
            name: empty.icon
            size: 28
            color: WinPalette.textTertiary
        }
        Item { width: 1; height: 2 }
        Label {
            width: parent.width
            visible: text !== ""
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: empty.end > 0 && empty.message === "" ? empty.title.slice(0, empty.end) : empty.title
            font: Type.strong
        }
        Label {
            readonly property int lines: Math.ceil(measure.advanceWidth / texts.width)
            anchors.horizontalCenter: parent.horizontalCenter
            width: lines < 2 ? texts.width : Math.min(texts.width, measure.advanceWidth / lines + 40)   // lines of like length, no lone last word
            visible: text !== ""
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: empty.rest
            color: WinPalette.textSecondary
        }
        Item { width: 1; height: Space.small; visible: way.visible }
        Button {
            id: way
            anchors.horizontalCenter: parent.horizontalCenter
            visible: text !== ""
            main: true
            icon.name: empty.actionIcon
            text: empty.action
            onClicked: empty.acted()
        }
    }
}
