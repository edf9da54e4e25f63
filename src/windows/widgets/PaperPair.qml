import QtQuick

// A line of a Paper with an amount or the like at its end.
Item {
    id: pair
    required property string label
    required property string value
    property bool large: false
    width: parent?.width ?? 0
    implicitHeight: name.height
    PaperText {
        id: name
        width: parent.width - end.width - 8
        horizontalAlignment: Text.AlignLeft
        large: pair.large
        text: pair.label
    }
    PaperText {
        id: end
        width: Math.ceil(implicitWidth)
        anchors.right: parent.right
        large: pair.large
        text: pair.value
    }
}
