import QtQuick
import Tillora.Kit
import Tillora.Windows

// Covers the program until the PIN of whoever is signed in is typed.
FocusScope {
    id: page
    required property LockGate gate
    focus: true
    Rectangle { anchors.fill: parent; color: WinPalette.windowBackground }
    TapHandler { onTapped: pad.forceActiveFocus() }
    ScrollPane {
        anchors.centerIn: parent
        width: Math.min(340, parent.width - 2 * Space.page)
        height: Math.min(implicitHeight, parent.height)
        above: Space.page
        below: Space.page
        WinMonogram {
            anchors.horizontalCenter: parent.horizontalCenter
            round: true
            size: 96
            text: page.gate.initials
        }
        Label {
            width: parent.width
            topPadding: Space.large
            horizontalAlignment: Text.AlignHCenter
            text: "Locked"
            font: Type.figure
            Accessible.role: Accessible.Heading
        }
        Label {
            width: parent.width
            horizontalAlignment: Text.AlignHCenter
            text: Array.of(page.gate.name, page.gate.restaurant).filter(part => part !== "").join(" · ")
            color: WinPalette.textSecondary
        }
        Label {
            width: parent.width
            topPadding: 28
            bottomPadding: Space.medium
            horizontalAlignment: Text.AlignHCenter
            text: `Enter ${page.gate.name === "" ? "your" : page.gate.name + "’s"} PIN`
        }
        PinPad {
            id: pad
            width: parent.width
            focus: true
            brief: true
            onOpened: page.gate.unlock()
        }
        Caption {
            width: parent.width
            topPadding: Space.medium
            horizontalAlignment: Text.AlignHCenter
            text: "You can also type the PIN on the keyboard."
        }
        LinkButton {
            anchors.horizontalCenter: parent.horizontalCenter
            topPadding: Space.medium
            opacity: pad.entry.misses >= 3 || pad.entry.waiting ? 1 : 0      // its place is there before
            enabled: opacity > 0
            text: "Forgot it? Sign out"
            onClicked: page.gate.signOut(page)
        }
    }
}
