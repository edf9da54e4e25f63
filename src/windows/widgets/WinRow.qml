import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// An entry that can be clicked. In an EntryList the arrow keys go from one to the next.
T.AbstractButton {
    id: entry
    required property string label       // read by screen readers
    property bool selected: false
    default property alias content: area.data
    property alias area: area
    signal menuWanted(point at)          // by right click or the menu key:  menu.popup(row, at)
    implicitWidth: ListView.view?.width ?? area.childrenRect.width + leftPadding + rightPadding
    implicitHeight: Math.max(Space.entry, area.childrenRect.height + topPadding + bottomPadding)
    horizontalPadding: Space.medium
    focusPolicy: ListView.view && !ListView.isCurrentItem && !activeFocus ? Qt.ClickFocus : Qt.StrongFocus
    Accessible.role: Accessible.ListItem
    Accessible.name: label
    Accessible.selected: selected
    Accessible.ignored: isKept
    property bool isKept: false          // for later, by its list: out of sight, but Tab and screen readers would still find it
    ListView.onPooled: isKept = true
    ListView.onReused: isKept = false
    onPressed: if (ListView.view) (ListView.view as EntryList).currentIndex = (ListView.view as EntryList).indexAt(x, y)
    Keys.onReturnPressed: event => press(event)
    Keys.onEnterPressed: event => press(event)
    Keys.onMenuPressed: menuWanted(Qt.point(Space.page, height))

    // After a click Enter belongs to the page, where it may save the bill.
    function press(event: KeyEvent): void {
        event.accepted = visualFocus && !isKept          // it may have been deleted, and keeps the focus
        if (event.accepted && !event.isAutoRepeat)
            clicked()
    }

    background: ChoiceFill {
        chosen: entry.selected
        hovered: entry.hovered
    }
    Item {
        id: area
        visible: !entry.isKept
        x: entry.leftPadding
        y: entry.topPadding
        width: entry.availableWidth
        height: entry.availableHeight
    }
    FocusRing {
        shown: entry.visualFocus
        inside: true
    }
    TapHandler {
        acceptedButtons: Qt.RightButton
        onTapped: point => entry.menuWanted(point.position)
    }
}
