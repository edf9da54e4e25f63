import QtQuick

// Shows a tooltip for the control it lies in, after a moment; made only then.
Loader {
    id: tip
    required property string text
    required property bool wanted
    property bool beside: false          // at the right, where other controls stand above and below
    property bool known: false           // the control was pressed since the pointer came: it would only cover what has opened
    width: parent?.width ?? 0
    height: parent?.height ?? 0
    active: wanted && !known && text !== ""
    onWantedChanged: known = false
    PointHandler {
        acceptedButtons: Qt.AllButtons
        onActiveChanged: if (active) tip.known = tip.wanted
    }
    sourceComponent: ToolTip {
        text: (parent as Tip)?.text ?? ""
        beside: (parent as Tip)?.beside ?? false
        visible: parent !== null
    }
}
