pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What this computer does for the restaurant, and what is wrong with it. A click leads to the settings.
WinSection {
    id: section
    required property DeskBoard board
    signal opened(string setting)
    title: "This PC"
    margin: Space.small
    HomeList {
        model: section.board.duties
        delegate: WinRow {
            id: row
            required property int tone
            required property string title
            required property string detail
            required property string setting
            label: `${title}, ${detail}`
            horizontalPadding: Space.small
            verticalPadding: Space.small
            onClicked: section.opened(setting)
            WinDot {
                x: 4
                y: 6
                tone: row.tone
            }
            Column {
                x: 24
                width: parent.width - x - more.width - Space.small
                Label {
                    width: parent.width
                    text: row.title
                    Accessible.ignored: true
                }
                Caption {
                    width: parent.width
                    wrapMode: Text.Wrap
                    text: row.detail
                    Accessible.ignored: true
                }
            }
            Icon {
                id: more
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                name: Icons.chevronRight
                size: 12
                color: WinPalette.textTertiary
            }
        }
    }
}
