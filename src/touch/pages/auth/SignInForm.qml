import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The ways to sign in: an Indian mobile number, an e-mail address or the owner's code.
Rising {
    id: form
    required property SignInController controller
    readonly property alias phone: phone
    after: 200
    duration: 380
    spacing: Space.medium
    Notice {
        visible: text !== ""
        iconName: Icons.warning
        text: form.controller.whySignedOut
    }
    Notice {
        visible: text !== ""
        iconName: Icons.info
        text: form.controller.waiting
    }
    Label {
        width: parent.width
        wrapMode: Text.Wrap
        text: "Sign in or create an account"
        font: Type.section
        Accessible.role: Accessible.Heading
    }
    TextField {
        id: phone
        width: parent.width
        height: Math.max(56, implicitHeight)
        visible: form.controller.byPhone
        leftPadding: country.width + 14
        label: "Mobile number"
        placeholderText: "98765 43210"
        inputMethodHints: Qt.ImhDialableCharactersOnly
        EnterKey.type: Qt.EnterKeySend
        invalid: form.controller.error !== ""
        text: form.controller.phone
        onTextEdited: form.controller.edit(text)
        onAccepted: form.controller.sendCodeByChoice()
        Button {
            id: country
            height: parent.height
            quiet: true
            focusPolicy: Qt.NoFocus
            text: "+91"
            Accessible.description: "India (+91) only"
            onClicked: form.controller.explainIndiaOnly("Sign in with Google or email.")
            Divider {
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                width: 1
                height: 24
                color: Colors.line
            }
        }
    }
    Label {
        width: parent.width
        visible: text !== ""
        wrapMode: Text.Wrap
        text: form.controller.error
        font: Type.small
        color: Colors.danger
    }
    Button {
        width: parent.width
        visible: form.controller.byPhone
        main: true
        text: "Send code"
        onClicked: form.controller.sendCodeByChoice()
    }
    Button {
        width: parent.width
        implicitHeight: 52
        icon.name: Icons.mail
        text: "Continue with email"
        onClicked: Navigation.push("ContactPage")
    }
    TextButton {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: !form.controller.byPhone
        text: "Have an Indian mobile number?"
        onClicked: form.controller.usePhone()
    }
    Divider { width: parent.width }
    Item {
        width: parent.width
        height: join.height
        Label { height: parent.height; text: "Staff member?"; color: Colors.inkSoft }
        TextButton {
            id: join
            anchors { right: parent.right; rightMargin: -horizontalPadding }
            text: "Enter join code"
            onClicked: Navigation.push("StaffJoinPage")
        }
    }
    PoliciesLine {}
}
