import QtQuick
import Tillora.Kit
import Tillora.Windows

// What keeps something from being printed, and the ways to go on.
Dialog {
    id: dialog
    required property PrintForm form
    readonly property bool interrupts: true      // it may come while somebody is busy with the next table
    confirmLabel: form.main
    maximumWidth: 440
    onConfirmed: form.choose(PrintForm.Main)
    Column {
        width: dialog.availableWidth
        spacing: Space.large
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: dialog.form.message.replace("Wi-Fi", "Wi-\u2060Fi")       // never on two lines
            Accessible.name: dialog.form.message
        }
        Flow {
            width: parent.width
            visible: dialog.form.handOver !== "" || dialog.form.settings !== ""
            spacing: Space.small
            ReadyButton {
                visible: text !== ""
                icon.name: Icons.printStation
                text: dialog.form.handOver
                onClicked: dialog.form.choose(PrintForm.HandOver)
            }
            ReadyButton {
                visible: text !== ""
                icon.name: Icons.printer
                text: dialog.form.settings
                onClicked: {
                    WinShellScope.controller?.openSetting("printers")
                    dialog.form.choose(PrintForm.Settings)
                }
            }
        }
    }
}
