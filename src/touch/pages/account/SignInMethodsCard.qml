pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// How the person can sign in to this account, and what they may add to that.
SettingsCard {
    id: card
    readonly property SignInMethods account: SignInMethods {}
    visible: account.methods.length > 0
    title: "Sign in with"
    help: "Any of these opens this same account, with its restaurants, on another phone, an iPhone, a PC or the web. iPhones sign in with a mobile number or email."
    Box {
        Repeater {
            model: card.account.methods
            Entry {
                id: entry
                required property var modelData
                readonly property bool added: modelData.value !== ""
                iconName: modelData.icon
                text: modelData.text
                detail: modelData.value || "Not added"
                leads: false
                ruled: false
                enabled: !added
                onClicked: Navigation.push(modelData.page, modelData.page === "ContactPage" ? {linking: true} : {})
                Icon { visible: entry.added; name: Icons.check; color: Colors.brand; Accessible.role: Accessible.StaticText; Accessible.name: "Added" }
                Label { visible: !entry.added; text: "Add"; font: Type.smallStrong; color: Colors.brand; Accessible.ignored: true }
            }
        }
    }
    Caption { width: parent.width; wrapMode: Text.Wrap; text: card.account.identity }
}
