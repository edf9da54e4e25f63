pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// How one figure of a report adds up, and the bills behind it.
Page {
    id: page
    required property string restaurantId
    required property int period
    required property int from
    required property int to
    required property string metric
    property ReportDetailController detail: ReportDetailController {
        restaurantId: page.restaurantId
        period: page.period
        from: page.from
        to: page.to
        metric: page.metric
    }
    readonly property var cards: detail.cards    // made once, for all that show them
    title: detail.title
    tinted: true
    ListView {
        id: list
        x: Fit.margin(page.width, 720, Space.large)
        width: page.width - 2 * x
        height: parent.height
        topMargin: head.height
        bottomMargin: Space.large
        boundsBehavior: Flickable.StopAtBounds
        reuseItems: true
        onTopMarginChanged: if (!moving && contentY <= originY) contentY = originY - topMargin
        model: page.detail.bills
        Column {
            id: head
            parent: list.contentItem
            y: list.originY - height
            width: list.width
            topPadding: Space.medium
            spacing: Space.medium
            Rectangle {
                width: parent.width
                height: figure.height + 36
                radius: 8
                color: Colors.band
                Column {
                    id: figure
                    x: 18
                    y: 18
                    width: parent.width - 36
                    Label { width: parent.width; text: page.detail.label; font: Type.small; color: "#a9c4b4" }
                    Label { width: parent.width; fontSizeMode: Text.HorizontalFit; minimumPixelSize: 20; text: page.detail.value; font: Type.make(36, Font.Bold, -1); color: "white" }
                    Label { width: parent.width; wrapMode: Text.Wrap; text: page.detail.remark; font: Type.small; color: "#a9c4b4" }
                }
            }
            Repeater {
                model: page.cards.length
                ReportCard {
                    required property int index
                    part: page.cards[index] ?? {title: ""}
                }
            }
            Label {
                width: parent.width
                topPadding: Space.small
                bottomPadding: Space.small
                text: page.detail.listTitle
                font: Type.link
                Accessible.role: Accessible.Heading
            }
        }
        delegate: Pressable {
            id: bill
            required property int index
            required property string billId
            required property string number
            required property string detail
            required property string value
            width: list.width
            height: Math.max(Size.entry, words.height + 20)
            text: `${number}, ${value}`
            Accessible.description: detail
            onClicked: Navigation.push("BillDetailPage", {restaurantId: page.restaurantId, billId})
            background: Rectangle {
                color: bill.down || bill.hovered ? Colors.fill : Colors.raised
                Divider { anchors.bottom: parent.bottom; width: parent.width; color: Colors.line }
            }
            Column {
                id: words
                x: Space.large
                width: amount.x - x - Space.medium
                anchors.verticalCenter: parent.verticalCenter
                Label { width: parent.width; text: bill.number; font: Type.body; Accessible.ignored: true }
                Caption { width: parent.width; wrapMode: Text.Wrap; maximumLineCount: 2; text: Fit.parts(bill.detail); Accessible.ignored: true }
            }
            Label {
                id: amount
                anchors { right: arrow.left; rightMargin: 6; verticalCenter: parent.verticalCenter }
                text: bill.value
                font: Type.link
                Accessible.ignored: true
            }
            Icon {
                id: arrow
                anchors { right: parent.right; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
                name: Icons.chevronRight
                size: 18
                color: Colors.quiet
            }
            FocusRing { shown: bill.visualFocus; inside: true }
        }
    }
}
