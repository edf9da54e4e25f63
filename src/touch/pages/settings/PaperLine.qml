import QtQuick
import Tillora.Touch

// One line on paper: in its middle, or a name at the left and its value at the right.
Item {
    id: line
    property string text
    property string value
    property bool paired: false
    property bool strong: false
    readonly property real factor: {
        let paper = parent
        while (paper && !(paper as PaperCard))
            paper = paper.parent
        return (paper as PaperCard)?.factor ?? 1
    }
    readonly property font face: Qt.font({family: Type.family, pixelSize: Math.round(13 * factor), weight: strong ? Font.Bold : Font.Medium})
    width: parent?.width ?? 0
    height: words.height
    Label {
        id: words
        width: line.paired ? parent.width - figure.width - 12 : parent.width
        horizontalAlignment: line.paired ? Text.AlignLeft : Text.AlignHCenter
        wrapMode: Text.Wrap
        text: line.text
        font: line.face
        color: "#16201a"
    }
    Label {
        id: figure
        anchors.right: parent.right
        text: line.value
        font: line.face
        color: "#16201a"
    }
}
