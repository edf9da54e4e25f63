import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// Holds MenuItems; openAt(button) opens it at a button, popup(item, at) anywhere.
T.Menu {
    id: menu
    implicitWidth: widest() + leftPadding + rightPadding
    implicitHeight: contentHeight + topPadding + bottomPadding
    padding: Space.tiny
    margins: Space.small                 // stays inside the window
    delegate: MenuItem {}
    background: Flyout {}
    contentItem: ListView {
        implicitHeight: contentHeight
        model: menu.contentModel
        interactive: contentHeight > height
        clip: true
        currentIndex: menu.currentIndex
        T.ScrollBar.vertical: ScrollBar {}
    }

    // Below the button; above it where there is no room, so that a second click chooses nothing.
    function openAt(button: Item): void {
        const room = T.Overlay.overlay.height - margins - button.mapToItem(T.Overlay.overlay, 0, button.height).y
        popup(button, Qt.point(0, implicitHeight <= room ? button.height : -implicitHeight))
    }

    function widest(): real {
        let width = 180
        for (let i = 0; i < count; ++i)
            width = Math.max(width, itemAt(i).implicitWidth)
        return Math.ceil(width)
    }
}
