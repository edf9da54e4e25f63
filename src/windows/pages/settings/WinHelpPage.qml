import QtQuick
import Tillora.Kit
import Tillora.Windows

WinSettingsScaffold {
    id: page
    required property string restaurantId
    property HelpController controller: HelpController {}
    title: "Help and about"
    WinSettingsGroup {
        WinSettingTile {
            icon.name: Icons.help
            title: "Need help?"
            subtitle: "Reach the Tillora team on WhatsApp or email. The screen, IDs, role and device are attached for you."
            trailing: Button { text: "Contact support"; onClicked: page.controller.contactSupport() }
        }
        WinSettingTile {
            icon.name: Icons.policies
            title: "Policies"
            subtitle: "Privacy · Terms of service · Refund · Cancellation · Data deletion"
            trailing: Button { text: "Open"; onClicked: policies.open() }
        }
        WinSettingTile {
            icon.name: Icons.info
            title: page.controller.version
            subtitle: page.controller.rights
            trailing: Button { text: "Sign out"; danger: true; onClicked: page.controller.signOut() }
        }
    }
    PoliciesDialog { id: policies }
}
