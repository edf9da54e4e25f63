import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Lies over everything, the lock included, once this program may not be used any more. Only the update leads on.
T.Popup {
    id: gate
    required property ProgramUpdate update
    parent: T.Overlay.overlay
    width: parent?.width ?? 0
    height: parent?.height ?? 0
    z: 2000
    modal: true
    focus: true
    closePolicy: T.Popup.NoAutoClose
    visible: update.required
    T.Overlay.modal: null
    background: Rectangle { color: WinPalette.windowBackground }
    contentItem: FocusScope {
        focus: true
        Column {
            anchors.centerIn: parent
            width: Math.min(420, parent.width) - 2 * Space.page
            spacing: Space.large
            Image {
                anchors.horizontalCenter: parent.horizontalCenter
                source: "qrc:/brand/tillora.svg"
                sourceSize { width: 72; height: 72 }
            }
            Label { width: parent.width; horizontalAlignment: Text.AlignHCenter; text: "Update Tillora"; font: Type.title; Accessible.role: Accessible.Heading }
            Label { width: parent.width; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; text: gate.update.whyRequired }
            Label { width: parent.width; visible: text !== ""; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; text: gate.update.problem; color: WinPalette.danger }
            ProgressBar { width: parent.width; visible: gate.update.busy; label: "Downloading"; value: gate.update.progress; indeterminate: value === 0 }
            Button { width: parent.width; main: true; focus: true; enabled: !gate.update.busy; text: gate.update.installLabel; onClicked: gate.update.install() }
        }
    }
}
