pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What guests think, and who of them should be called before they tell others.
Page {
    id: page
    property string restaurantId
    property FeedbackController feedback: FeedbackController {
        restaurantId: page.restaurantId
        onSiteWanted: Navigation.push("QrSitePage", {restaurantId: page.restaurantId})
    }
    property int tab: 0
    readonly property bool isEmpty: feedback.count === 0
    title: "Guest feedback"
    tinted: true
    NoRatings { anchors.fill: parent; visible: page.isEmpty && (page.feedback.ready || page.feedback.failure !== ""); feedback: page.feedback }
    SegmentedTabs {
        id: tabs
        x: Fit.margin(page.width)
        y: Space.medium
        width: parent.width - 2 * x
        visible: !page.isEmpty
        plain: true
        options: [{value: 0, text: "Overview"}, {value: 1, text: page.feedback.unread === 0 ? "All feedback" : `All · ${page.feedback.unread} new`}]
        selected: page.tab
        onChanged: tab => page.tab = tab
    }
    Item {
        anchors { top: tabs.bottom; topMargin: Space.medium; bottom: parent.bottom }
        width: parent.width
        visible: !page.isEmpty
        clip: true
        Slide {
            index: 0
            current: page.tab
            FeedbackOverview {
                anchors.fill: parent
                feedback: page.feedback
                onAllWanted: {
                    page.feedback.filter = 2
                    page.tab = 1
                }
            }
        }
        Slide {
            index: 1
            current: page.tab
            ListView {
                id: list
                anchors { fill: parent; leftMargin: Fit.margin(page.width); rightMargin: anchors.leftMargin }
                model: page.feedback.rows
                spacing: Space.small
                boundsBehavior: Flickable.StopAtBounds
                topMargin: head.height
                bottomMargin: Space.large
                onTopMarginChanged: if (!moving) contentY = originY - topMargin
                delegate: RatingEntry { id: entry; onClicked: page.feedback.open(entry.ratingId) }
                Column {
                    id: head
                    parent: list.contentItem
                    y: list.originY - height
                    width: list.width
                    bottomPadding: Space.medium
                    Chips { margin: Fit.margin(page.width); options: page.feedback.filters; selected: page.feedback.filter; onChanged: filter => page.feedback.filter = filter }
                    EvenText { topPadding: 48; visible: list.count === 0; text: page.feedback.whyEmpty; color: Colors.muted }
                }
            }
        }
    }
}
