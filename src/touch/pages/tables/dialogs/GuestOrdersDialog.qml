pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The orders that guests have sent from their tables.
Sheet {
    id: dialog
    required property GuestOrdersForm form
    title: form.title
    Column {
        width: parent.width
        spacing: Space.medium
        Repeater {
            model: dialog.form.orders
            Rectangle {
                id: card
                required property var modelData
                width: parent?.width ?? 0
                height: words.height + 32
                radius: 8
                color: Colors.raised
                border.color: Colors.line
                Column {
                    id: words
                    x: Space.large
                    y: Space.large
                    width: parent.width - 2 * x
                    spacing: Space.tiny
                    Item {
                        width: parent.width
                        height: table.height
                        Label { id: table; width: parent.width - time.width - Space.small; wrapMode: Text.Wrap; text: card.modelData.table; font: Type.section; Accessible.role: Accessible.Heading }
                        Caption { id: time; anchors { right: parent.right; verticalCenter: parent.verticalCenter } text: card.modelData.time }
                    }
                    Caption { width: parent.width; wrapMode: Text.Wrap; text: card.modelData.guest }
                    Repeater {
                        model: card.modelData.lines
                        Label { required property string modelData; width: parent?.width ?? 0; wrapMode: Text.Wrap; text: modelData }
                    }
                    Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: card.modelData.note; color: Colors.brand }
                    Label { text: card.modelData.total; font: Type.strong }
                    Row {
                        width: parent.width
                        topPadding: Space.small
                        spacing: Space.small
                        enabled: !card.modelData.busy
                        Button { width: (parent.width - Space.small) / 2; text: "Reject"; onClicked: dialog.form.reject(card.modelData.orderId) }
                        Button { width: (parent.width - Space.small) / 2; chosen: true; icon.name: Icons.check; text: "Accept"; onClicked: dialog.form.accept(card.modelData.orderId) }
                    }
                }
            }
        }
    }
}
