import QtQuick
import Tillora.Pages
import Tillora.Touch

// The e-mail address that a code goes to.
StepPage {
    id: page
    property bool linking: false             // to the account of who is signed in
    property ContactController controller: ContactController { linking: page.linking }
    steps: 2
    title: linking ? "Add your\nemail address" : "What's your\nemail address?"
    onHelpWanted: controller.contactSupport()
    foot: Button {
        width: parent?.width ?? 0
        main: true
        enabled: page.controller.ready
        text: "Send code"
        onClicked: page.controller.submit()
    }
    Label {
        width: parent.width
        wrapMode: Text.Wrap
        text: page.linking ? "We'll email you a 6-digit code. Then this email signs in to this account too." : "We'll email you a 6-digit code."
        font: Type.text
        color: Colors.muted
    }
    FormField {
        label: "Email address"
        error: page.controller.error
        TextField {
            width: parent.width
            focus: true
            label: "Email address"
            placeholderText: "asha@spiceroute.in"
            inputMethodHints: Qt.ImhEmailCharactersOnly | Qt.ImhNoAutoUppercase
            EnterKey.type: Qt.EnterKeySend
            invalid: page.controller.error !== ""
            text: page.controller.address
            onTextEdited: page.controller.edit(text)
            onAccepted: page.controller.submit()
        }
    }
}
