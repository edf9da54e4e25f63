pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What guests say about the restaurant, and whom to call back.
FocusScope {
    id: page
    required property string restaurantId
    property FeedbackController feedback: FeedbackController { restaurantId: page.restaurantId }
    readonly property bool beside: width >= 900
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
            id: head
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
            anchors { top: head.bottom; topMargin: Space.large; bottom: parent.bottom }
            width: 340
            visible: page.beside && page.feedback.count > 0
            below: Space.page
            FeedbackSummaryCard { width: parent.width; feedback: page.feedback }
        }
        RatingsList {
            id: list
            anchors { top: head.bottom; topMargin: Space.large; bottom: parent.bottom; left: parent.left; leftMargin: page.beside && page.feedback.count > 0 ? 340 + Space.large : 0 }
            width: Math.min(880, parent.width - anchors.leftMargin)
            focus: true
            feedback: page.feedback
            above: Column {
                width: parent?.width ?? 0
                spacing: Space.large
                FeedbackSummaryCard { width: parent.width; visible: !page.beside && page.feedback.count > 0; feedback: page.feedback }
                WinChips { width: parent.width; filters: true; options: page.feedback.filters; selected: page.feedback.filter; onChanged: filter => page.feedback.filter = filter }
                Label { width: parent.width; visible: text !== "" && page.feedback.count === 0; wrapMode: Text.Wrap; text: page.feedback.failure; color: WinPalette.danger }
                ProgressRing { anchors.horizontalCenter: parent.horizontalCenter; visible: !page.feedback.ready }
                WinEmpty {
                    width: parent.width
                    visible: page.feedback.ready && list.isEmpty
                    framed: true
                    icon: Icons.feedback
                    title: "No ratings here"
                    message: "Ratings guests send from your website, table QRs and bills show here."
                }
            }
        }
    }
}
