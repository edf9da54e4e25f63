pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// The orders that guests have sent from their tables.
Dialog {
    id: dialog
    required property GuestOrdersForm form
    title: form.title
    maximumWidth: 560
    maximumHeight: 760
    confirmLabel: ""
    cancelLabel: "Close"
    closePolicy: T.Popup.CloseOnEscape | T.Popup.CloseOnPressOutside
    ScrollPane {
        anchors { fill: parent; leftMargin: -margin; rightMargin: -margin }
        margin: Space.medium
        spacing: Space.medium
        Repeater {
            model: dialog.form.orders
            CardSurface {
                id: card
                required property var modelData
                width: parent?.width ?? 0
                implicitHeight: words.height + 28
                Column {
                    id: words
                    x: Space.large
                    y: 14
                    width: parent.width - 2 * x
                    spacing: Space.tiny
                    Item {
                        width: parent.width
                        height: table.height
                        Label { id: table; width: parent.width - time.width - Space.small; text: card.modelData.table; font: Type.title; Accessible.role: Accessible.Heading }
                        Caption { id: time; anchors { right: parent.right; verticalCenter: parent.verticalCenter } text: card.modelData.time }
                    }
                    Label { width: parent.width; text: card.modelData.guest; color: WinPalette.textSecondary }
                    Repeater {
                        model: card.modelData.lines
                        Label { required property string modelData; width: parent?.width ?? 0; wrapMode: Text.Wrap; text: modelData }
                    }
                    Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: card.modelData.note; color: WinPalette.accentText }
                    Item {
                        width: parent.width
                        height: 40
                        Label { anchors.verticalCenter: parent.verticalCenter; text: card.modelData.total; font: Type.strong }
                        Row {
                            anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                            spacing: Space.small
                            enabled: !card.modelData.busy
                            Button { text: "Reject"; onClicked: dialog.form.reject(card.modelData.orderId) }
                            Button { main: true; icon.name: Icons.check; text: "Accept"; onClicked: dialog.form.accept(card.modelData.orderId) }
                        }
                    }
                }
            }
        }
    }
}
