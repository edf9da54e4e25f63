import QtQuick

// Shows a tooltip after a moment; made only then.
Loader {
    id: tip
    required property string text
    required property bool wanted
    active: wanted && text !== ""
    sourceComponent: ToolTip {
        text: (parent as Tip)?.text ?? ""
        visible: parent !== null
    }
}
