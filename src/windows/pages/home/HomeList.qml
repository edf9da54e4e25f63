import QtQuick
import Tillora.Windows

// The rows of a card, all of them: the page scrolls, not the list. Arrow keys go through them.
EntryList {
    width: parent?.width ?? 0
    height: contentHeight
    visible: count > 0
    interactive: false
}
