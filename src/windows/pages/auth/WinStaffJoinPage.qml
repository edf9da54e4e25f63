import QtQuick
import Tillora.Kit
import Tillora.Windows

// Lets staff in with the code that the owner gave them.
WinAuthCard {
    id: page
    property string code                 // of a join link
    property StaffJoinController controller: StaffJoinController {
        code: page.code
        onCodeWanted: boxes.forceActiveFocus()
    }
    readonly property bool wide: width >= 980
    maximumCardWidth: 1000
    padding: 0

    Item {
        id: sections
        width: parent.width
        height: page.wide ? Math.max(typed.height, scan.height) : typed.height + scan.height
        Column {
            id: typed
            width: page.wide ? parent.width / 2 : parent.width
            padding: 40
            spacing: Space.page
            AuthHead {
                width: parent.width - 2 * parent.padding
                title: "Enter your join code"
                line: "Ask the owner for your 6-character code, or scan the QR on their phone. It works once, within 9 hours of being made."
                onBackWanted: Navigation.pop()
                onHelpWanted: page.controller.contactSupport()
            }
            WinCodeBoxes {
                id: boxes
                focus: true
                value: page.controller.code
                label: `Join code, ${value.length} of ${length} characters`
                box: Qt.size(Math.min(61, Math.floor((typed.width - 2 * typed.padding - 5 * spacing - 14) / 6)), 64)      // as wide together as the button
                groupAt: 3
                enabled: !page.controller.busy
                refusals: page.controller.refusals
                onChanged: text => page.controller.edit(text)
                onSubmitted: page.controller.submit()
                onPasted: page.controller.paste()
            }
            WinBigButton {
                width: parent.width - 2 * parent.padding
                label: "Join"
                busyLabel: "Joining…"
                busy: page.controller.busy
                ready: page.controller.code.length === boxes.length
                onClicked: page.controller.submit()
            }
        }
        Item {
            x: page.wide ? typed.width : 0
            y: page.wide ? 0 : typed.height
            width: typed.width
            height: page.wide ? sections.height : scan.height
            clip: true
            Rectangle {                  // round only where the card is
                anchors { fill: parent; margins: 1; leftMargin: page.wide ? -8 : 1; topMargin: page.wide ? 1 : -8 }
                radius: 7
                color: WinPalette.subtle
            }
            Divider {
                width: page.wide ? 1 : parent.width
                height: page.wide ? parent.height : 1
            }
            Column {
                id: scan
                width: parent.width
                padding: 40
                spacing: Space.large
                SectionTitle { text: "Scan QR code instead" }
                WebcamQrScanner {
                    width: parent.width - 2 * parent.padding
                    height: Math.round(width * 3 / 4)
                    onFound: text => page.controller.take(text)
                }
                Label {
                    width: parent.width - 2 * parent.padding
                    wrapMode: Text.Wrap
                    text: page.controller.otherQr ? "That isn’t a Tillora join code.\nScan the QR on the owner’s phone." : "Hold the owner’s phone up to the webcam"
                    color: page.controller.otherQr ? WinPalette.dangerInk : WinPalette.textSecondary
                }
                Button {
                    enabled: !page.controller.busy
                    icon.name: Icons.picture
                    text: "Open a picture of the code"
                    onClicked: page.controller.openPicture()
                }
            }
        }
    }
}
