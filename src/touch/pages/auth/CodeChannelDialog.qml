import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Asks by which way a code comes to a phone.
Sheet {
    id: dialog
    required property CodeChannelForm form
    signal answered(var channel)
    title: "Get your code on"
    subtitle: `We'll send a sign-in code to ${form.phone}.`
    Column {
        width: parent.width
        spacing: Space.medium
        ChannelOption {
            text: "WhatsApp"
            detail: "Fastest. On Android, the code fills in by itself"
            recommended: true
            picture: "qrc:/brand/whatsapp.svg"
            onClicked: dialog.form.takeWhatsapp()
        }
        ChannelOption {
            text: "SMS"
            detail: wait > 0 ? `Available in ${wait}s · WhatsApp is quicker` : "A text message to this number"
            wait: dialog.form.wait
            iconName: Icons.chat
            onClicked: dialog.form.takeSms()
        }
    }
}
