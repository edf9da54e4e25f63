import QtQuick
import Tillora.Kit
import Tillora.Windows

// A setting that opens to show more of them.
Column {
    id: expander
    property alias icon: head.icon
    property alias title: head.title
    property alias subtitle: head.subtitle
    property alias compact: head.compact
    property alias trailing: extra.data
    property bool open: false
    default property alias tiles: inner.data
    width: parent?.width ?? 0
    WinSettingTile {
        id: head
        title: ""
        first: expander.y === 0
        clickable: true
        checkable: true
        checked: expander.open
        onToggled: checked = Qt.binding(() => expander.open)
        onClicked: expander.open = !expander.open
        trailing: [
            Row { id: extra },
            Icon {
                anchors.verticalCenter: parent?.verticalCenter
                size: 12
                name: expander.open ? Icons.chevronUp : Icons.chevronDown
                color: WinPalette.textSecondary
            }
        ]
    }
    Column {
        id: inner
        width: parent.width
        visible: expander.open
        Divider { width: parent.width }
    }
}
