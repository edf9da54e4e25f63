import QtQuick
import Tillora.Kit
import Tillora.Windows

WinSettingsScaffold {
    id: page
    required property string restaurantId
    property MyPinController controller: MyPinController { restaurantId: page.restaurantId }
    readonly property bool canSave: !controller.busy && first.text.length >= 4 && again.text !== ""
    title: "My PIN"
    function save(): void { if (canSave) controller.save(first.text, again.text) }
    Connections {
        target: page.controller
        function onSaved(): void {
            first.clear()
            again.clear()
        }
    }
    Label {
        width: Math.min(parent.width, 720)
        bottomPadding: Space.large
        wrapMode: Text.Wrap
        color: WinPalette.textSecondary
        text: page.controller.approves
            ? "Your PIN approves what cashiers and captains cannot do alone, like cancelling a bill: they hand you their phone and you type it. It can also lock this device."
            : "Your PIN locks the app on this device when you leave it, so nobody else bills in your name."
    }
    WinSettingsGroup {
        Item {
            width: parent.width
            implicitHeight: fields.height + 2 * 18
            Column {
                id: fields
                x: 18
                y: 18
                width: parent.width - 2 * x
                spacing: Space.medium
                Label {
                    text: page.controller.isSet ? "Change PIN" : "Save PIN"
                    font: Type.strong
                    Accessible.role: Accessible.Heading
                }
                Flow {
                    width: parent.width
                    spacing: Space.medium
                    WinLabeled {
                        id: typed
                        width: 180
                        label: page.controller.isSet ? "New PIN (4–6 digits)" : "PIN (4–6 digits)"
                        PinField {
                            id: first
                            width: parent.width
                            label: page.controller.isSet ? "New PIN (4–6 digits)" : "PIN (4–6 digits)"
                            onTextEdited: page.controller.typing()
                        }
                    }
                    WinLabeled {
                        width: 180
                        label: "Type it again"
                        PinField {
                            id: again
                            width: parent.width
                            label: "Type it again"
                            invalid: page.controller.error !== ""
                            onTextEdited: page.controller.typing()
                            onAccepted: page.save()
                        }
                    }
                    Item {
                        width: button.width
                        height: typed.height
                        Button {
                            id: button
                            anchors.bottom: parent.bottom
                            height: 44
                            main: true
                            enabled: page.canSave
                            text: page.controller.isSet ? "Change PIN" : "Save PIN"
                            onClicked: page.save()
                        }
                    }
                }
                Caption {
                    width: parent.width
                    visible: text !== ""
                    wrapMode: Text.Wrap
                    text: page.controller.error
                    color: WinPalette.dangerInk
                    Accessible.role: Accessible.AlertMessage
                }
            }
        }
    }
    Item { width: 1; height: Space.large; visible: page.controller.isSet }
    WinSettingsGroup {
        visible: page.controller.isSet
        WinToggleTile {
            icon.name: Icons.lock
            title: "Lock the app when I leave it"
            subtitle: "Asks for this PIN when Tillora comes back after a minute away. This device only."
            value: page.controller.appLock
            onChanged: value => page.controller.setAppLock(value)
        }
        WinSettingTile {
            icon.name: Icons.bin
            title: "Remove my PIN"
            trailing: Button {
                text: "Remove my PIN"
                danger: true
                enabled: !page.controller.busy
                onClicked: page.controller.remove(false)
            }
        }
    }
}
