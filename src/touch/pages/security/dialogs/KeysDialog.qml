import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Touch

// A question that digits answer: the lock, what it is for, the keys, and Cancel.
T.Dialog {
    id: dialog
    property string hint
    property bool canCancel: true
    readonly property bool low: (parent?.height ?? 0) < 700
    default property alias content: keys.data
    parent: T.Overlay.overlay
    anchors.centerIn: parent
    width: Math.min((parent?.width ?? 0) - 40, 380)
    height: Math.min((parent?.height ?? 0) - 48, pane.contentHeight)
    modal: true
    focus: true
    closePolicy: T.Popup.NoAutoClose
    exit: Transition {}
    enter: Transition { NumberAnimation { property: "opacity"; from: 0; to: 1; duration: Motion.reduced ? 0 : 160 } }
    T.Overlay.modal: Rectangle { color: Colors.scrim }
    background: Rectangle {
        radius: 10
        color: Colors.raised
        border.width: Theme.dark ? 1 : 0
        border.color: Colors.line
    }
    FocusScope {
        anchors.fill: parent
        focus: true
        Keys.onBackPressed: if (dialog.canCancel) dialog.reject()
        Keys.onEscapePressed: if (dialog.canCancel) dialog.reject()
        ScrollPane {
            id: pane
            anchors.fill: parent
            margin: 20
            above: 24
            below: 12
            LockBadge { anchors.horizontalCenter: parent.horizontalCenter }
            Item { width: 1; height: 14 }
            Label {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                text: dialog.title
                font: Type.title
                Accessible.role: Accessible.Heading
            }
            Item { width: 1; height: 6 }
            Label {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                text: dialog.hint
                font: Type.smallText
                color: Colors.muted
            }
            Item { width: 1; height: 20 }
            FocusScope {
                id: keys
                width: parent.width
                height: childrenRect.height
                focus: true
            }
            Item { width: 1; height: 4 }
            Button {
                anchors.horizontalCenter: parent.horizontalCenter
                quiet: true
                enabled: dialog.canCancel
                text: "Cancel"
                onClicked: dialog.reject()
            }
        }
    }
}
