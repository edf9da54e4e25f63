pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// A count of the shelves: Enter goes from item to item and at the end to the button that saves. What stays blank isn't touched.
FocusScope {
    id: page
    required property string restaurantId
    property StockCountController count: StockCountController {
        restaurantId: page.restaurantId
        onFinished: page.stack.leave()
    }
    readonly property PageStack stack: T.StackView.view as PageStack
    readonly property bool unsaved: count.unsaved
    readonly property Item notices: card
    readonly property int column: Math.min(860, width - 2 * Space.page)
    function enter(index: int): void {
        if (index < 0)
            return
        if (index >= list.count)
            return saver.forceActiveFocus(Qt.TabFocusReason)
        list.currentIndex = index
        list.positionViewAtIndex(index, ListView.Contain);
        (list.currentItem as CountedItem).enter()
    }

    Column {
        id: head
        x: Space.page
        y: Space.page
        width: page.column
        spacing: Space.medium
        WinPageHeader {
            width: parent.width
            title: "Count stock"
            subtitle: "Type what’s on the shelf. Leave blank to skip an item."
            Column {
                width: 220
                spacing: Space.small
                Label { anchors.right: parent.right; text: `${page.count.counted} of ${page.count.items}`; font: Type.strong }
                ProgressBar { width: parent.width; label: "Counted"; value: page.count.counted / Math.max(1, page.count.items) }
            }
        }
    }
    CardSurface {
        id: card
        anchors { top: head.bottom; topMargin: Space.medium }
        x: Space.page
        width: page.column
        height: Math.min(names.height + list.contentHeight + 2, foot.y - y - Space.medium)
        Item {
            id: names
            x: 1
            width: parent.width - 2
            height: 33
            component Name: Label { anchors.verticalCenter: parent.verticalCenter; font: Type.captionStrong; color: WinPalette.textSecondary }
            Name { x: Space.medium; text: "Item" }
            Name { anchors { right: parent.right; rightMargin: Space.medium + 140 + Space.page + 33 } text: "Expected" }
            Name { anchors { right: parent.right; rightMargin: Space.medium + 33 } text: "Counted" }
            Divider { anchors.bottom: parent.bottom; width: parent.width }
        }
        ListView {
            id: list
            anchors { top: names.bottom; bottom: parent.bottom; left: parent.left; right: parent.right; margins: 1; topMargin: 0 }
            focus: true
            clip: true
            boundsBehavior: Flickable.StopAtBounds
            highlightMoveDuration: 0
            keyNavigationEnabled: false
            T.ScrollBar.vertical: ScrollBar {}
            model: page.count.rows
            delegate: CountedItem {
                id: item
                required property int index
                last: index === list.count - 1
                onActiveFocusChanged: if (activeFocus) list.currentIndex = index         // so that the view keeps it, wherever it is scrolled
                onChanged: text => page.count.type(index, text)
                onMoved: by => page.enter(index + by)
            }
        }
    }
    PageFoot {
        id: foot
        margin: Space.page
        maximumWidth: page.column
        start: Row {
            height: Space.control
            spacing: Space.small
            Label { anchors.verticalCenter: parent.verticalCenter; text: "Difference so far"; color: WinPalette.textSecondary }
            Label {
                anchors.verticalCenter: parent.verticalCenter
                text: page.count.difference
                font: Type.title
                color: page.count.sign < 0 ? WinPalette.dangerInk : page.count.sign > 0 ? WinPalette.accentText : WinPalette.text
            }
        }
        Button { text: "Cancel"; onClicked: page.stack.goBack() }
        Button {
            id: saver
            main: true
            enabled: page.count.counted > 0 && !page.count.saving
            text: page.count.saveLabel
            onClicked: page.count.save()
        }
    }
}
