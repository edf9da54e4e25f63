import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// Stands above its control, below it where there is no room, and never in the way of a click.
T.ToolTip {
    id: tip
    property bool beside: false          // at the right
    readonly property bool fits: (parent?.mapToItem(null, 0, 0).y ?? 0) >= implicitHeight + 2 * Space.tiny
    x: !parent ? 0 : beside ? parent.width + Space.tiny : Math.round((parent.width - implicitWidth) / 2)
    y: !parent ? 0 : beside ? Math.round((parent.height - implicitHeight) / 2) : fits ? -implicitHeight - Space.tiny : parent.height + Space.tiny
    implicitWidth: Math.ceil(implicitContentWidth) + leftPadding + rightPadding
    implicitHeight: implicitContentHeight + topPadding + bottomPadding
    horizontalPadding: Space.small
    verticalPadding: Space.tiny
    margins: Space.tiny                // stays inside the window
    enabled: false
    delay: 500
    closePolicy: T.Popup.CloseOnEscape
    contentItem: Caption {
        text: tip.text
        color: WinPalette.text
    }
    background: Flyout {}
}
