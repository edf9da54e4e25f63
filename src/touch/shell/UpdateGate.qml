import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Lies over everything, the lock included, once this program may not be used any more. Only the update leads on.
T.Popup {
    id: gate
    readonly property ProgramUpdate update: ProgramUpdate {}
    parent: T.Overlay.overlay
    width: parent?.width ?? 0
    height: parent?.height ?? 0
    z: 2000
    modal: true
    focus: true
    closePolicy: T.Popup.NoAutoClose
    visible: update.required
    T.Overlay.modal: null
    background: Rectangle { color: Colors.surface }
    contentItem: FocusScope {
        focus: true
        Keys.onBackPressed: {}               // there is no way past it
        Column {
            anchors.centerIn: parent
            width: Math.min(420, parent.width) - 2 * Space.page
            spacing: Space.large
            Logo { anchors.horizontalCenter: parent.horizontalCenter; size: 72 }
            Label { width: parent.width; horizontalAlignment: Text.AlignHCenter; text: "Update Tillora"; font: Type.sheet; Accessible.role: Accessible.Heading }
            Label { width: parent.width; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; text: gate.update.whyRequired; color: Colors.inkSoft }
            Label { width: parent.width; visible: text !== ""; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; text: gate.update.problem; color: Colors.danger }
            Rectangle {
                width: parent.width
                height: 4
                radius: 2
                visible: gate.update.busy
                color: Colors.fill
                Rectangle { width: parent.width * (gate.update.progress || 0.08); height: parent.height; radius: 2; color: Colors.action }
            }
            Button { width: parent.width; main: true; focus: true; enabled: !gate.update.busy; text: gate.update.installLabel; onClicked: gate.update.install() }
        }
    }
}
