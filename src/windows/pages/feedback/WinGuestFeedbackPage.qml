pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What guests say about the restaurant, and whom to call back.
FocusScope {
    id: page
    required property string restaurantId
    property FeedbackController feedback: FeedbackController { restaurantId: page.restaurantId }
    readonly property bool beside: width >= 900
    readonly property bool hasSummary: feedback.count > 0
    WinEmpty {
        anchors.centerIn: parent
        visible: !page.feedback.allowed
        icon: Icons.feedback
        title: "Guest feedback needs the Guest feedback permission"
    }
    FocusScope {
        anchors { fill: parent; leftMargin: Space.page; rightMargin: Space.page; topMargin: Space.page }
        visible: page.feedback.allowed
        focus: true
        Column {
            id: title
            width: parent.width
            spacing: Space.medium
            WinPageHeader { width: parent.width; title: "Guest feedback"; subtitle: "Ratings guests send from your website, table QRs and bills" }
            InfoBar {
                width: parent.width
                visible: page.feedback.allowed && !page.feedback.on
                tone: Tint.Warning
                title: "Feedback is off"
                message: "Turn on Guest feedback in Settings → QR menu website, and the feedback QR in Billing settings."
            }
        }
        ScrollPane {
            anchors { top: title.bottom; topMargin: Space.large; bottom: parent.bottom }
            width: 340
            visible: page.beside && page.hasSummary
            below: Space.page
            FeedbackSummaryCard { width: parent.width; feedback: page.feedback }
        }
        ListView {
            id: list
            anchors { top: title.bottom; topMargin: Space.large; bottom: parent.bottom; left: parent.left; leftMargin: page.beside && page.hasSummary ? 340 + Space.large : 0 }
            width: Math.min(880, parent.width - anchors.leftMargin)
            focus: true
            clip: true
            boundsBehavior: Flickable.StopAtBounds
            spacing: Space.medium
            topMargin: head.height
            bottomMargin: Space.page
            onTopMarginChanged: if (!moving) contentY = originY - topMargin
            model: page.feedback.rows
            delegate: RatingCard { feedback: page.feedback }
            T.ScrollBar.vertical: ScrollBar {}
            Column {                         // scrolls with the ratings
                id: head
                parent: list.contentItem
                y: list.originY - height
                width: list.width
                bottomPadding: Space.medium
                spacing: Space.large
                FeedbackSummaryCard { width: parent.width; visible: !page.beside && page.hasSummary; feedback: page.feedback }
                WinChips { width: parent.width; filters: true; options: page.feedback.filters; selected: page.feedback.filter; onChanged: filter => page.feedback.filter = filter }
                Label { width: parent.width; visible: text !== "" && !page.hasSummary; wrapMode: Text.Wrap; text: page.feedback.failure; color: WinPalette.danger }
                ProgressRing { anchors.horizontalCenter: parent.horizontalCenter; visible: !page.feedback.ready }
                WinEmpty {
                    width: parent.width
                    visible: page.feedback.ready && page.feedback.failure === "" && list.count === 0
                    framed: true
                    icon: Icons.feedback
                    title: "No ratings here"
                    message: "Ratings guests send from your website, table QRs and bills show here."
                }
            }
        }
    }
}
