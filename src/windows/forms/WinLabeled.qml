import QtQuick
import Tillora.Kit
import Tillora.Windows

// A control as wide as the form, its label above it, and below it what is wrong or else what helps.
Column {
    id: labeled
    required property string label
    property bool optional: false
    property string error
    property string help
    default property alias control: place.data
    width: parent?.width ?? 0
    spacing: Space.tiny
    Label {
        width: parent.width
        wrapMode: Text.Wrap
        text: labeled.optional ? `${labeled.label} (optional)` : labeled.label
        Accessible.ignored: true         // the control has this name
    }
    Column {
        id: place
        width: parent.width
    }
    Caption {
        width: parent.width
        visible: text !== ""
        wrapMode: Text.Wrap
        text: labeled.error || labeled.help
        color: labeled.error === "" ? WinPalette.textSecondary : WinPalette.dangerInk
    }
}
