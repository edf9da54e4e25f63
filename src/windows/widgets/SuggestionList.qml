pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// What fits the text of the field above it. The field keeps the focus and the keys: it calls move() and reads `current`.
T.Popup {
    id: popup
    required property var entries        // [{text, mark, trailing, isNone}]; isNone: only says that there is nothing
    property alias current: list.currentIndex
    signal chosen(int index)
    y: (parent?.height ?? 0) + Space.tiny
    width: parent?.width ?? 0
    height: Math.min(list.contentHeight, 9.5 * 36) + 2 * padding
    padding: Space.tiny
    margins: Space.small                 // stays inside the window
    closePolicy: T.Popup.NoAutoClose
    background: Flyout {}

    function move(by: int): void {
        current = Math.max(0, Math.min(current + by, list.count - 1))
    }

    EntryList {
        id: list
        anchors.fill: parent
        model: popup.entries
        delegate: WinRow {
            id: row
            required property var modelData
            required property int index
            width: ListView.view.width
            implicitHeight: 36
            focusPolicy: Qt.NoFocus
            label: modelData.text
            enabled: !(modelData.isNone ?? false)
            selected: ListView.isCurrentItem && enabled
            onClicked: popup.chosen(index)
            RowLayout {
                width: parent.width
                height: parent.height
                spacing: Space.small
                Label {
                    visible: text !== ""
                    text: row.modelData.mark ?? ""
                    Accessible.ignored: true
                }
                Label {
                    Layout.fillWidth: true
                    text: row.modelData.text
                }
                Caption {
                    visible: text !== ""
                    text: row.modelData.trailing ?? ""
                }
            }
        }
    }
}
