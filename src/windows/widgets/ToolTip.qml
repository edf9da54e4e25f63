import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

T.ToolTip {
    id: tip
    x: parent ? Math.round((parent.width - implicitWidth) / 2) : 0
    y: -implicitHeight - Space.tiny
    implicitWidth: Math.ceil(implicitContentWidth) + leftPadding + rightPadding
    implicitHeight: implicitContentHeight + topPadding + bottomPadding
    horizontalPadding: Space.small
    verticalPadding: Space.tiny
    margins: Space.tiny                // stays inside the window
    delay: 500
    closePolicy: T.Popup.CloseOnEscape | T.Popup.CloseOnPressOutsideParent | T.Popup.CloseOnReleaseOutsideParent
    contentItem: Caption {
        text: tip.text
        color: WinPalette.text
    }
    background: Flyout {}
}
