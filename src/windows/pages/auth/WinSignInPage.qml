import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// The ways to sign in: by a phone that is signed in already, a mobile number, an e-mail address or a staff code.
FocusScope {
    id: page
    property SignInController controller: SignInController {
        onPhoneWanted: phone.forceActiveFocus()
    }
    readonly property bool wide: width >= 900
    readonly property bool inFront: T.StackView.status === T.StackView.Active

    SignInHero {
        id: hero
        x: Space.medium
        width: page.wide ? Math.round(page.width * 0.52) - x : 0
        height: page.height - Space.medium
        visible: page.wide
    }
    ScrollPane {
        id: pane
        anchors { fill: parent; leftMargin: hero.width }
        margin: Math.max(24, Math.round((width - 440) / 2))
        above: Math.max(24, Math.round((height - form.height) / 2))
        below: 24
        Column {
            id: form
            width: parent.width
            spacing: Space.medium
            Image {
                visible: !page.wide
                source: "qrc:/brand/tillora.svg"
                sourceSize { width: 40; height: 40 }
                Accessible.name: "Tillora"
            }
            Column {
                width: parent.width
                Label {
                    width: parent.width
                    wrapMode: Text.Wrap
                    text: "Sign in or create an account"
                    font: Type.figure
                    Accessible.role: Accessible.Heading
                }
                Label {
                    width: parent.width
                    visible: page.controller.waiting === ""          // that needs its room
                    wrapMode: Text.Wrap
                    text: "One account for every till, phone and kitchen screen."
                    color: WinPalette.textSecondary
                }
            }
            InfoBar {
                width: parent.width
                visible: message !== ""
                tone: Tint.Warning
                message: page.controller.whySignedOut
            }
            InfoBar {
                width: parent.width
                visible: message !== ""
                message: page.controller.waiting
            }
            WinQrSignIn {
                width: parent.width
                inFront: page.inFront
            }
            RowLayout {
                width: parent.width
                spacing: Space.medium
                Divider {}
                Caption { text: page.controller.byPhone ? "or use your mobile number" : "or use your email" }
                Divider {}
            }
            WinLabeled {
                visible: page.controller.byPhone
                label: "Mobile number"
                error: page.controller.error
                help: "India (+91) only"
                TextField {
                    id: phone
                    focus: page.controller.byPhone
                    width: parent.width
                    leftPadding: country.width
                    label: "Mobile number"
                    placeholderText: "98765 43210"
                    inputMethodHints: Qt.ImhDialableCharactersOnly
                    text: page.controller.phone
                    invalid: page.controller.error !== ""
                    onTextEdited: page.controller.edit(text)
                    onAccepted: page.controller.sendCode()
                    Button {
                        id: country
                        height: parent.height
                        quiet: true
                        focusPolicy: Qt.NoFocus
                        text: "+91"
                        onClicked: page.controller.explainIndiaOnly("Scan the QR with your phone, or sign in with email.")
                        Tip {
                            text: "India (+91) only"
                            wanted: country.hovered
                        }
                    }
                }
            }
            WinBigButton {
                visible: page.controller.byPhone
                label: "Send code"
                onClicked: page.controller.sendCode()
            }
            Button {
                focus: !page.controller.byPhone
                width: parent.width
                implicitHeight: Space.mainAction
                icon.name: Icons.mail
                text: "Continue with email"
                onClicked: Navigation.push("WinContactPage")
                Keys.onReturnPressed: if (!visualFocus) clicked()          // it has the focus when the page opens
                Keys.onEnterPressed: if (!visualFocus) clicked()
            }
            LinkButton {
                anchors.horizontalCenter: parent.horizontalCenter
                visible: !page.controller.byPhone
                text: "Have an Indian mobile number?"
                onClicked: page.controller.usePhone()
            }
            StaffEntry {
                width: parent.width
                onClicked: Navigation.push("WinStaffJoinPage")
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                Caption { text: "By continuing you agree to the Tillora " }
                LinkButton {
                    font: Type.caption
                    text: "Policies"
                    onClicked: policies.open()
                }
                Caption { text: "." }
            }
        }
    }
    IconButton {
        anchors { right: parent.right; top: parent.top; margins: Space.medium }
        icon.name: Icons.help
        text: "Help and support"
        onClicked: page.controller.contactSupport()
    }
    PoliciesDialog { id: policies }
}
