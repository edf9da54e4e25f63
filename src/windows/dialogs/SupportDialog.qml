import Tillora.Pages
import Tillora.Windows

// The ways to our support team.
PickDialog {
    id: dialog
    required property SupportForm form
    title: "Need help?"
    readonly property var mail: ({text: "Email", trailing: form.mail})
    items: form.hasChat ? [{text: "WhatsApp", trailing: "Chat with a live agent"}, mail] : [mail]
    onAnswered: index => items[index] === mail ? form.write() : form.chat()
}
