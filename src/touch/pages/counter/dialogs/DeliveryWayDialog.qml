pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Asks how an order reaches its guest.
Sheet {
    id: dialog
    required property DeliveryWayForm form
    title: "How is it delivered?"
    subtitle: "Own delivery asks for the customer and address next. An app order needs only its order number."
    Column {
        width: parent.width
        spacing: Space.small
        OptionCard {
            iconName: Icons.delivery
            text: "Own delivery"
            detail: "Your rider · customer and address next"
            onClicked: dialog.form.choose("")
        }
        Repeater {
            model: dialog.form.apps
            Pressable {
                id: app
                required property var modelData
                width: parent?.width ?? 0
                height: Math.max(64, words.height + 24)
                text: modelData.name
                Accessible.description: modelData.detail
                onClicked: dialog.form.choose(modelData.value)
                background: Rectangle {
                    radius: 8
                    color: app.down || app.hovered ? Colors.fill : Colors.raised
                    border.color: Colors.line
                }
                PlatformMark {
                    id: mark
                    x: 14
                    anchors.verticalCenter: parent.verticalCenter
                    opacity: app.modelData.isNew ? 0.5 : 1
                    name: app.modelData.name
                    brand: app.modelData.brand
                }
                Column {
                    id: words
                    anchors { left: mark.right; leftMargin: Space.medium; right: end.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
                    Label { width: parent.width; text: app.text; font: Type.strong; color: app.modelData.isNew ? Colors.muted : Colors.ink; Accessible.ignored: true }
                    Caption { width: parent.width; wrapMode: Text.Wrap; text: app.modelData.detail; Accessible.ignored: true }
                }
                Icon {
                    id: end
                    anchors { right: parent.right; rightMargin: 14; verticalCenter: parent.verticalCenter }
                    name: app.modelData.isNew ? Icons.add : Icons.chevronRight
                    size: 18
                    color: Colors.quiet
                }
                FocusRing { shown: app.visualFocus; around: 8 }
            }
        }
    }
}
