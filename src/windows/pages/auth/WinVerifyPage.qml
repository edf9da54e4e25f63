import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// Asks for the code that was just sent.
WinAuthCard {
    id: page
    required property var target         // CodeTarget
    property bool linking: false         // to the account of who is signed in
    property VerifyController controller: VerifyController {
        target: page.target
        linking: page.linking
        onCodeWanted: boxes.forceActiveFocus()
    }
    maximumCardWidth: 504
    padding: 40

    Column {
        width: parent.width
        spacing: Space.page
        AuthHead {
            hint: page.controller.byPhone ? "Change number" : "Change email"
            title: page.controller.byPhone ? "Enter the code we texted you" : "Enter the code we emailed you"
            onBackWanted: Navigation.pop()
            onHelpWanted: page.controller.contactSupport()
        }
        Row {
            spacing: Space.tiny
            Label { text: "Sent to"; color: WinPalette.textSecondary }
            Label { text: page.controller.sentTo; font: Type.strong }
            Label { text: "·"; color: WinPalette.textSecondary }
            LinkButton {
                text: "Change"
                onClicked: Navigation.pop()
            }
        }
        WinCodeBoxes {
            id: boxes
            focus: true
            value: page.controller.code
            label: `Code, ${value.length} of ${length} digits entered`
            enabled: !page.controller.busy
            refusals: page.controller.refusals
            onChanged: text => page.controller.edit(text)
            onSubmitted: page.controller.submit()
            onPasted: page.controller.paste()
        }
        RowLayout {
            width: parent.width
            spacing: Space.tiny
            Label {
                visible: page.controller.countdown > 0
                text: "Resend code in"
                color: WinPalette.textSecondary
            }
            Label {
                visible: page.controller.countdown > 0
                text: "0:" + String(page.controller.countdown).padStart(2, "0")
                font: Type.strong
            }
            LinkButton {
                visible: page.controller.countdown === 0
                enabled: !page.controller.busy
                text: "Resend code"
                onClicked: page.controller.resend()
            }
            Item { Layout.fillWidth: true }
            Button {
                enabled: !page.controller.busy
                quiet: true
                icon.name: Icons.paste
                text: "Paste code"
                key: "Ctrl+V"
                onClicked: page.controller.paste()
            }
        }
        WinBigButton {
            label: "Continue"
            busyLabel: "Verifying…"
            busy: page.controller.busy
            ready: page.controller.code.length === boxes.length
            onClicked: page.controller.submit()
        }
    }
}
