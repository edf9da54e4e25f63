import QtQuick
import Tillora.Kit

// A slip as a receipt printer would print it: white in the dark, too. Holds PaperText, PaperPair and PaperRule.
Rectangle {
    id: paper
    default property alias lines: column.data
    property int margin: 16
    implicitWidth: 260
    implicitHeight: column.height + 2 * margin
    radius: 3
    color: "white"
    Shadow { radius: 3; blur: 12 }
    Column {
        id: column
        x: paper.margin
        y: paper.margin
        width: parent.width - 2 * paper.margin
    }
}
