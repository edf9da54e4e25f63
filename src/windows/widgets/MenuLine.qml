import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// Between groups of MenuItems.
T.MenuSeparator {
    implicitHeight: 9
    verticalPadding: Space.tiny
    contentItem: Divider {}
}
