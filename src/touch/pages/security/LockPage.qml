import QtQuick
import Tillora.Kit
import Tillora.Touch

// Covers the program until the PIN of whoever is signed in is typed. Back does nothing here.
FocusScope {
    id: screen
    required property LockGate gate
    readonly property bool low: height < 700
    focus: true
    Rectangle { anchors.fill: parent; color: Colors.surface }
    TapHandler { onTapped: pad.forceActiveFocus() }
    ScrollPane {
        anchors.fill: parent
        margin: Math.max(28, (width - 380) / 2)
        above: Math.max(Space.large, (screen.height - column.height) / 2)
        below: 12
        Column {
            id: column
            width: parent.width
            LockBadge { anchors.horizontalCenter: parent.horizontalCenter; size: 60 }
            Item { width: 1; height: screen.low ? 14 : 20 }
            Label {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                text: "Tillora is locked"
                font: Type.page
                Accessible.role: Accessible.Heading
            }
            Item { width: 1; height: 6 }
            Label {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.Wrap
                text: screen.gate.name === "" ? "Type your PIN to carry on" : `Type ${screen.gate.name}’s PIN to carry on`
                color: Colors.muted
            }
            Item { width: 1; height: screen.low ? 20 : 28 }
            PinPad {
                id: pad
                width: parent.width
                focus: true
                onOpened: screen.gate.unlock()
            }
            Item { width: 1; height: Space.small }
            TextButton {
                anchors.horizontalCenter: parent.horizontalCenter
                text: "Forgot PIN?"
                onClicked: screen.gate.signOut(screen)
            }
        }
    }
}
