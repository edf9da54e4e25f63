pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages

// Deliveries or orders one below the other. There may be a thousand, so only those near what somebody sees have their cards.
Column {
    id: column
    required property var model
    required property DeliveriesController board
    required property Flickable around
    property bool web: false
    property real lookedAt: 0
    signal wanted(place: CardPlace)
    width: parent?.width ?? 0
    spacing: Space.small
    onPositioningComplete: soon.start()

    function look(): void {
        const screen = Math.max(around.height, 400), top = mapToItem(around.contentItem, 0, 0).y - around.contentY
        lookedAt = around.contentY
        for (let i = 0; i < places.count; ++i) {
            const place = places.itemAt(i) as CardPlace
            if (place && (i === 0 || place.y > 0))       // else it has no place yet
                place.near = top + place.y + place.height > -screen && top + place.y < 2 * screen
        }
    }
    Timer { id: soon; interval: 1; onTriggered: column.look() }          // once everything has its place
    Connections {
        target: column.around
        function onContentYChanged(): void { if (Math.abs(column.around.contentY - column.lookedAt) > column.around.height / 2) column.look() }
        function onContentHeightChanged(): void { soon.start() }
    }
    Repeater {
        id: places
        model: column.model
        CardPlace {
            board: column.board
            web: column.web
            Component.onCompleted: if (card.focused) column.wanted(this)
        }
    }
}
