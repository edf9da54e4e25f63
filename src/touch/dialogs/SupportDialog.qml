import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The ways to our support team.
Sheet {
    id: dialog
    required property SupportForm form
    title: "Need help?"
    subtitle: "Reach the Tillora team."
    Column {
        width: parent.width
        topPadding: Space.small
        spacing: 10
        OptionCard {
            visible: dialog.form.hasChat
            iconName: Icons.chat
            text: "WhatsApp"
            detail: "Chat with a live agent"
            onClicked: dialog.form.chat()
        }
        OptionCard {
            iconName: Icons.mail
            text: "Email"
            detail: dialog.form.mail
            onClicked: dialog.form.write()
        }
    }
}
