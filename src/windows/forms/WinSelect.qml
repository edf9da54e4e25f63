import QtQuick
import Tillora.Windows

// A labelled Select, used like WinField.
WinLabeled {
    id: labeled
    required property var options        // [{value, text}]
    property alias value: list.value
    property alias placeholderText: list.placeholderText
    property alias autofocus: list.focus
    signal changed(var value)
    signal submitted()
    Select {
        id: list
        width: parent.width
        label: labeled.label
        model: labeled.options
        value: labeled.at.value
        invalid: labeled.error !== ""
        onChanged: value => {
            labeled.at.set(value)
            labeled.changed(value)
        }
        onSubmitted: {
            labeled.submitted()
            labeled.at.scope?.submitted()
        }
    }
}
