import QtQuick
import Tillora.Kit
import Tillora.Windows

// The page of signing in and setting up: one card in the middle, which scrolls where the window is too small for it.
FocusScope {
    id: page
    property int maximumCardWidth: 440
    property int padding: 32
    default property alias content: area.data
    readonly property int room: height - 2 * pane.margin     // for the card
    ScrollPane {
        id: pane
        anchors.fill: parent
        margin: 24
        above: Math.max(margin, Math.round((height - surface.height) / 2))
        below: margin
        CardSurface {
            id: surface
            x: Math.round((parent.width - width) / 2)
            width: Math.min(page.maximumCardWidth, parent.width)
            height: area.childrenRect.height + 2 * page.padding
            Shadow { blur: 24 }
            Item {
                id: area
                x: page.padding
                y: page.padding
                width: parent.width - 2 * page.padding
            }
        }
    }
}
