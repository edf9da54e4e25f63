import QtQuick
import Tillora.Kit
import Tillora.Windows

// The surface of menus, lists and tooltips, which float over the page.
Rectangle {
    radius: 8
    color: WinPalette.flyout
    border.color: WinPalette.strokeStrong
    Shadow { radius: 8; blur: 12 }
}
