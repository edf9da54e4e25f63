import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// Holds MenuItems; popup(item, at) opens it.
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

    function widest(): real {
        let width = 180
        for (let i = 0; i < count; ++i)
            width = Math.max(width, itemAt(i).implicitWidth)
        return Math.ceil(width)
    }
}
