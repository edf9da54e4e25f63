import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

T.MenuItem {
    id: item
    property bool danger: false
    property string key                  // that does the same
    implicitWidth: implicitContentWidth + leftPadding + rightPadding
    implicitHeight: 36
    horizontalPadding: Space.medium
    opacity: enabled ? 1 : 0.4
    contentItem: WinIconLabel {
        partOfControl: true
        icon: item.icon.name
        label: item.text
        color: item.danger ? WinPalette.dangerInk : WinPalette.text
        Item { Layout.fillWidth: true }
        WinKbd {
            visible: item.key !== ""
            label: item.key
        }
    }
    background: HoverFill { hovered: item.highlighted }
}
