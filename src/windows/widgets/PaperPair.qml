import QtQuick

// A line of a Paper with an amount or the like at its end.
Item {
    id: pair
    required property string label
    required property string value
    property bool large: false
    property real scaling: 1
    width: parent?.width ?? 0
    implicitHeight: name.height
    PaperText {
        id: name
        width: parent.width - end.width - 8
        horizontalAlignment: Text.AlignLeft
        large: pair.large
        scaling: pair.scaling
        text: pair.label
    }
    PaperText {
        id: end
        width: Math.ceil(implicitWidth)
        anchors.right: parent.right
        large: pair.large
        scaling: pair.scaling
        text: pair.value
    }
}
