pragma ComponentBehavior: Bound
import QtQuick

// The outermost pixels of the window, by which it is made larger and smaller.
Item {
    id: frame
    required property Window window
    readonly property int thickness: 4
    Repeater {
        model: [Qt.LeftEdge, Qt.RightEdge, Qt.TopEdge, Qt.BottomEdge,
                Qt.TopEdge | Qt.LeftEdge, Qt.TopEdge | Qt.RightEdge, Qt.BottomEdge | Qt.LeftEdge, Qt.BottomEdge | Qt.RightEdge]
        MouseArea {
            id: edge
            required property int modelData
            readonly property bool atLeft: modelData & Qt.LeftEdge
            readonly property bool atRight: modelData & Qt.RightEdge
            readonly property bool atTop: modelData & Qt.TopEdge
            readonly property bool atBottom: modelData & Qt.BottomEdge
            x: atRight ? frame.width - frame.thickness : atLeft ? 0 : frame.thickness
            y: atBottom ? frame.height - frame.thickness : atTop ? 0 : frame.thickness
            width: atLeft || atRight ? frame.thickness : frame.width - 2 * frame.thickness
            height: atTop || atBottom ? frame.thickness : frame.height - 2 * frame.thickness
            cursorShape: !atTop && !atBottom ? Qt.SizeHorCursor : !atLeft && !atRight ? Qt.SizeVerCursor
                         : atTop === atLeft ? Qt.SizeFDiagCursor : Qt.SizeBDiagCursor
            onPressed: frame.window.startSystemResize(edge.modelData)
        }
    }
}
