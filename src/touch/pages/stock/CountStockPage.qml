pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// A count of the shelves: "next" goes from item to item, what stays blank isn't touched.
Page {
    id: page
    required property string restaurantId
    property StockCountController count: StockCountController {
        restaurantId: page.restaurantId
        onFinished: Navigation.pop()
    }
    readonly property real margin: Fit.margin(width)
    title: "Count stock"
    unsaved: count.unsaved
    actions: Label { text: `${page.count.counted} of ${page.count.items}`; font: Type.smallStrong; rightPadding: Space.small }

    function goBack(): bool { return count.saving }          // once it is saved it closes by itself
    function enter(index: int): void {
        if (index >= list.count)
            return foot.forceActiveFocus()
        list.currentIndex = index
        list.positionViewAtIndex(index, ListView.Contain);
        (list.currentItem as CountEntry).enter()
    }

    Column {
        id: head
        width: parent.width
        spacing: Space.small
        bottomPadding: 6
        ShareBar { share: page.count.counted / Math.max(1, page.count.items) }
        Caption { x: page.margin; width: parent.width - 2 * x; wrapMode: Text.Wrap; text: "Type what’s on the shelf. Leave blank to skip an item."; font: Type.smallText }
        Item {
            width: parent.width
            height: 20
            component Name: Label { font: Type.tag; color: Colors.muted }
            Name { x: page.margin; text: "ITEM" }
            Name { anchors { right: parent.right; rightMargin: page.margin + 116 + Space.medium } text: "EXPECTED" }
            Name { anchors { right: parent.right; rightMargin: page.margin } text: "COUNTED" }
        }
    }
    Divider { anchors.top: head.bottom; color: Colors.line }
    ListView {
        id: list
        anchors { top: head.bottom; topMargin: 1; bottom: foot.top }
        width: parent.width
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        highlightMoveDuration: 0
        keyNavigationEnabled: false
        model: page.count.rows
        delegate: CountEntry {
            required property int index
            width: list.width
            margin: page.margin
            onActiveFocusChanged: if (activeFocus) list.currentIndex = index         // so that the view keeps it, wherever it is scrolled
            onChanged: text => page.count.type(index, text)
            onSubmitted: page.enter(index + 1)
        }
    }
    ActionBar {
        id: foot
        Column {
            width: parent.width
            spacing: 10
            Item {
                width: parent.width
                height: sum.height
                Label { text: "Difference so far"; color: Colors.inkSoft }
                Label { id: sum; anchors.right: parent.right; text: page.count.difference; font: Type.strong; color: page.count.sign < 0 ? Colors.danger : Colors.ink }
            }
            Button {
                width: parent.width
                main: true
                enabled: page.count.counted > 0 && !page.count.saving
                text: page.count.saveLabel
                onClicked: page.count.save()
            }
        }
    }
}
