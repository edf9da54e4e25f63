import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// A surface one step above its page.
T.Pane {
    id: card
    property color color: WinPalette.card
    implicitWidth: implicitContentWidth + leftPadding + rightPadding
    implicitHeight: implicitContentHeight + topPadding + bottomPadding
    background: CardSurface { color: card.color }
}
