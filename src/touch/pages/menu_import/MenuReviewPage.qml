pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What was read, beside the menu that is there. Nothing changes before "Add".
Page {
    id: page
    required property string restaurantId
    required property var found
    required property var whenLeft               // imported => …
    readonly property bool wide: width >= Fit.expanded
    readonly property int margin: wide ? Space.page : Fit.margin(width, Fit.readable, Space.large)
    title: "Check your menu"
    widest: wide ? 1200 : Fit.readable
    unsaved: !review.done
    actions: IconButton {
        icon.name: review.allTicked ? Icons.minus : Icons.check
        text: review.allTicked ? "Untick all" : "Tick all"
        onClicked: review.toggleAll()
    }

    function goBack(): bool {
        review.leave()
        return true
    }
    function close(imported: bool): void {
        const whenLeft = page.whenLeft
        Navigation.pop()
        whenLeft(imported)
    }

    readonly property MenuReviewController review: MenuReviewController {
        id: review
        restaurantId: page.restaurantId
        found: page.found
        onLeft: imported => page.close(imported)
    }
    component Filters: Chips {
        options: review.filters
        selected: review.filter
        onChanged: value => review.filter = value
    }
    ScrollPane {
        id: side
        width: 380
        height: parent.height - foot.height
        visible: page.wide
        margin: Space.page
        above: Space.page
        below: Space.page
        spacing: Space.medium
        ReviewSummary { review: page.review }
        Filters { margin: Space.page }
    }
    Divider { x: side.width; width: 1; height: side.height; visible: page.wide }
    ListView {
        id: list
        anchors { fill: parent; leftMargin: page.wide ? side.width + 1 : 0; bottomMargin: foot.height }
        clip: true
        boundsBehavior: Flickable.StopAtBounds
        topMargin: head.height
        bottomMargin: Space.page
        onTopMarginChanged: if (!moving) contentY = originY - topMargin
        T.ScrollBar.vertical: ScrollBar {}
        readonly property Item focused: Window.activeFocusItem
        onFocusedChanged: reveal(focused)
        function reveal(item: Item): void {
            for (let above = item; above !== contentItem; above = above.parent)
                if (!above)
                    return
            const top = item.mapToItem(contentItem, 0, 0).y
            contentY = Math.max(originY - topMargin, Math.min(Math.max(contentY, top + item.height + bottomMargin - height), top - Space.large))
        }
        model: review.rows
        delegate: ReviewEntry {
            width: list.width
            margin: page.margin
            onToggled: review.toggle(rowId)
            onOpened: review.edit(rowId)
        }
        Column {
            id: head
            parent: list.contentItem
            x: page.margin
            y: list.originY - height
            width: list.width - 2 * x
            topPadding: Space.medium
            spacing: Space.medium
            ReviewSummary { visible: !page.wide; review: page.review }
            Filters { visible: !page.wide; margin: page.margin }
            EvenText {
                visible: text !== ""
                topPadding: Space.page
                text: review.emptyText
                color: Colors.muted
            }
        }
    }
    ActionBar {
        id: foot
        widest: page.widest
        Button {
            width: parent.width
            main: true
            enabled: review.canAdd
            text: review.addLabel
            onClicked: review.add()
        }
    }
    ImportDone {
        parent: page                         // over its title, too
        anchors.fill: parent
        z: 2
        visible: !!review.done
        done: review.done ?? {title: "", facts: []}
        onFinished: page.close(true)
        onMoreWanted: page.close(false)
    }
}
