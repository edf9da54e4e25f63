import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// Chips in one line, one stop of the Tab key. Those that don't fit scroll, also by the wheel of a mouse; the bar lies below the line.
Item {
    id: line
    default property alias chips: row.data
    implicitWidth: row.width
    implicitHeight: Space.control
    onWidthChanged: reveal(stop.current)

    function toStart(): void { view.contentX = 0 }
    function reveal(chip: Item): void {
        if (chip)
            view.contentX = Math.max(0, Math.min(Math.max(view.contentX, chip.x + chip.width - width), chip.x))
    }

    Flickable {
        id: view
        anchors { fill: parent; margins: -4; bottomMargin: -Space.medium }       // for the ring of the focus
        contentWidth: row.width + 8
        contentHeight: height
        flickableDirection: Flickable.HorizontalFlick
        boundsBehavior: Flickable.StopAtBounds
        clip: true
        T.ScrollBar.horizontal: ScrollBar {}
        WheelHandler {                   // a mouse has a wheel for up and down only
            enabled: view.contentWidth > view.width
            onWheel: event => view.contentX = Math.max(0, Math.min(view.contentWidth - view.width, view.contentX - event.angleDelta.y))
        }
        Row {
            id: row
            x: 4
            y: 4
            spacing: 6
            Keys.forwardTo: [stop]
        }
    }
    OneStop { id: stop; of: row; onCurrentChanged: line.reveal(current) }
}
