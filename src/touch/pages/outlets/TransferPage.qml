pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Stock on its way from one outlet to another. Who receives it says what came and where it goes.
Page {
    id: page
    required property string restaurantId
    required property var transfer           // as the list knows it
    property TransferController moving: TransferController { restaurantId: page.restaurantId; transfer: page.transfer }
    readonly property bool open: moving.mayAct && !moving.busy
    readonly property bool fills: moving.answers || moving.receives
    title: moving.label
    tinted: true
    unsaved: moving.unsaved
    actions: IconButton { visible: page.moving.canShare; icon.name: Icons.share; text: "Share the transfer note"; onClicked: page.moving.share() }
    ScrollPane {
        anchors { top: parent.top; bottom: foot.top }
        width: parent.width
        above: 10
        below: Space.large
        spacing: 10
        interactive: true
        boundsBehavior: Flickable.DragOverBounds
        onDraggingChanged: if (!dragging && verticalOvershoot < -70) page.moving.refresh()
        SettingsCard {
            Item {
                width: parent.width
                height: Math.max(way.height, state.height + 4)
                Label { id: way; width: parent.width - state.width - Space.small; wrapMode: Text.Wrap; text: page.moving.way; font: Type.section; Accessible.role: Accessible.Heading }
                Tag { id: state; anchors.right: parent.right; y: 2; margin: 4; text: page.moving.status; tone: page.moving.tone }
            }
            Column {
                width: parent.width
                Repeater {
                    model: page.moving.steps
                    Caption { required property string modelData; width: parent?.width ?? 0; wrapMode: Text.Wrap; text: modelData }
                }
            }
            Repeater {
                model: page.moving.notes
                Remark { required property string modelData; iconName: Icons.note; text: modelData; ink: Colors.inkSoft }
            }
            Notice { visible: page.moving.needsInvoice; iconName: Icons.warning; text: "Different GSTINs: the sender must issue a tax invoice for this transfer. The transfer note does not replace it." }
        }
        SettingsCard {
            title: page.moving.answers ? "What to send" : page.moving.receives ? "What arrived" : "Items"
            Box {
                visible: page.fills
                Repeater {
                    model: page.moving.lines
                    TransferLine {
                        required property string itemId
                        required line
                        enabled: !page.moving.busy
                        onChanged: quantity => page.moving.setQuantity(itemId, quantity)
                        onTargetWanted: page.moving.chooseTarget(itemId)
                    }
                }
            }
            Column {
                width: parent.width
                visible: !page.fills
                Repeater {
                    model: page.fills ? [] : page.moving.facts
                    DataLine { required property var modelData; text: modelData.label; value: modelData.value; detail: modelData.caption; lost: modelData.lost ?? false }
                }
            }
            FormText {
                visible: page.moving.answers
                enabled: !page.moving.busy
                label: "Markup on cost"
                optional: true
                suffix: "%"
                hints: Qt.ImhFormattedNumbersOnly
                validator: NumberRule { digits: 4; decimals: 3 }
                text: page.moving.markup
                onChanged: text => page.moving.markup = text
            }
            FormText {
                visible: page.moving.receives
                enabled: !page.moving.busy
                label: "Note on arrival"
                optional: true
                maximumLength: 300
                text: page.moving.arrivalNote
                onChanged: text => page.moving.arrivalNote = text
            }
            Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: page.moving.mayAct ? page.moving.hint : "" }
            TextButton { x: -Space.medium; visible: text !== "" && page.moving.mayAct; enabled: page.open; danger: true; text: page.moving.otherAction; onClicked: page.moving.cancel() }
        }
    }
    ActionBar {
        id: foot
        least: Space.page
        visible: page.moving.mayAct && page.moving.mainAction !== "" && Keyboard.height === 0
        Button { width: parent.width; main: true; enabled: page.open; icon.name: page.moving.receives ? Icons.check : ""; text: page.moving.mainAction; onClicked: page.moving.act() }
    }
}
