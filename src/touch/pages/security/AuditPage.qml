pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Who did what, the newest first.
Page {
    id: page
    required property string restaurantId
    property AuditController controller: AuditController { restaurantId: page.restaurantId }
    title: "Audit log"
    tinted: true
    ListView {
        id: list
        x: Fit.margin(parent.width, 720, Space.large)
        width: parent.width - 2 * x
        height: parent.height
        topMargin: Space.large
        bottomMargin: Space.large
        spacing: 10
        visible: page.controller.count > 0
        model: page.controller.rows
        onContentYChanged: if (contentHeight - contentY - height < 300) page.controller.more()
        delegate: Rectangle {
            id: card
            required property string when
            required property string who
            required property string iconName
            required property bool isDiscount
            required property string what
            required property var details
            required property string amount
            width: list.width
            height: Math.max(words.height, 40) + 28
            radius: 8
            color: Colors.raised
            border.color: Colors.line
            Rectangle {
                id: picture
                x: 14
                y: 14
                width: 40
                height: 40
                radius: Size.radius
                color: card.isDiscount ? Colors.brandSoft : Colors.warningSoft
                Icon { anchors.centerIn: parent; name: card.iconName; size: 20; color: card.isDiscount ? Colors.brandInk : Colors.warning }
            }
            Column {
                id: words
                anchors { left: picture.right; leftMargin: 14; right: parent.right; rightMargin: 14 }
                y: 14
                spacing: 2
                Label { width: parent.width; wrapMode: Text.Wrap; text: card.what; font: Type.strong }
                Repeater {
                    model: [`${card.who} · ${card.when}`, card.amount, ...card.details].filter(line => line !== "")
                    Caption {
                        required property string modelData
                        width: words.width
                        wrapMode: Text.Wrap
                        text: Fit.parts(modelData)
                        Accessible.name: modelData
                    }
                }
            }
        }
    }
    Rectangle {                              // below the rows that are there
        anchors.bottom: parent.bottom
        width: parent.width
        height: said.height + 24
        visible: page.controller.count > 0 && (page.controller.loading || page.controller.error !== "")
        color: Colors.surface
        Divider { width: parent.width }
        Label {
            id: said
            x: Space.large
            y: 12
            width: parent.width - 2 * x
            horizontalAlignment: Text.AlignHCenter
            wrapMode: Text.Wrap
            text: page.controller.loading ? "Loading…" : page.controller.error
            color: Colors.muted
        }
    }
    EmptyState {
        anchors.verticalCenter: parent.verticalCenter
        visible: page.controller.count === 0
        icon: Icons.audit
        title: page.controller.loading ? "Loading…" : page.controller.error !== "" ? page.controller.error : "Nothing yet"
        message: page.controller.loading || page.controller.error !== "" ? "" : "Cancelled bills, edits to saved bills, discounts and cancelled table orders will be listed here."
        action: page.controller.error !== "" ? "Try again" : ""
        onActionWanted: page.controller.more()
    }
}
