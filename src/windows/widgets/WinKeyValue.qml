import QtQuick
import Tillora.Kit
import Tillora.Windows

// What something is called, and at the right how much or what it is, as text or as a control.
Item {
    id: row
    required property string label
    property string value
    property bool bold: false
    property bool lined: false           // parted from what stands above
    property bool copied: false          // by a click
    default property alias trailing: end.data
    readonly property real sign: copied ? 24 : 0         // of copying, behind the value
    readonly property real room: width - sign - Space.medium
    readonly property real half: room / 2
    width: parent?.width ?? 0
    implicitWidth: name.implicitWidth + Space.medium + Math.max(text.implicitWidth, end.width)
    implicitHeight: Math.max(name.height, text.height, end.height) + 10
    Divider {
        width: parent.width
        visible: row.lined
    }
    Loader {
        anchors { fill: parent; leftMargin: -Space.tiny; rightMargin: -Space.tiny }
        active: row.copied
        sourceComponent: CopyButton {
            readonly property WinKeyValue row: parent?.parent as WinKeyValue
            label: row?.label ?? ""
            value: row?.value ?? ""
        }
    }
    Label {
        id: name
        y: 5
        width: parent.width - Math.max(text.visible ? parent.width - text.x : 0, end.width) - Space.medium
        text: row.label
        font: row.bold ? Type.strong : Type.body
        color: row.bold ? WinPalette.text : WinPalette.textSecondary
    }
    Label {
        id: text
        x: parent.width - width - row.sign
        y: 5
        width: Math.min(Math.ceil(implicitWidth), Math.max(row.half, row.room - Math.ceil(name.implicitWidth)))
        visible: row.value !== ""
        horizontalAlignment: Text.AlignRight
        wrapMode: Text.Wrap
        text: row.value
        font: row.bold ? Type.strong : Type.body
    }
    Row {
        id: end
        anchors.right: parent.right
        y: 5
    }
}
