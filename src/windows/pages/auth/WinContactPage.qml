import QtQuick
import Tillora.Kit
import Tillora.Windows

// Asks for the e-mail address to sign in with.
WinAuthCard {
    id: page
    property ContactController controller: ContactController {}
    maximumCardWidth: 504
    padding: 40

    Column {
        width: parent.width
        spacing: Space.page
        AuthHead {
            title: "What's your email address?"
            line: "We'll email you a 6-digit code."
            onBackWanted: Navigation.pop()
            onHelpWanted: page.controller.contactSupport()
        }
        WinField {
            autofocus: true
            label: "Email address"
            placeholderText: "asha@spiceroute.in"
            text: page.controller.address
            error: page.controller.error
            onChanged: text => page.controller.edit(text)
            onSubmitted: page.controller.send()
        }
        WinBigButton {
            label: "Send code"
            ready: page.controller.ready
            onClicked: page.controller.send()
        }
    }
}
