import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Who sells the restaurant its printers and paper, and how they are reached.
Sheet {
    id: sheet
    required property string restaurantId
    readonly property SalesPartner partner: SalesPartner { restaurantId: sheet.restaurantId }
    title: partner.name
    subtitle: partner.phone !== "" ? "Your Tillora sales partner. Ask them for printers, paper rolls and other hardware."
                                   : "Your Tillora sales partner. For printers, paper rolls and other hardware, ask them, or the Tillora team."
    Column {
        width: parent.width
        topPadding: Space.small
        spacing: 10
        OptionCard {
            visible: sheet.partner.phone !== ""
            iconName: Icons.phone
            text: "Call"
            detail: sheet.partner.phone
            onClicked: {
                sheet.accept()
                sheet.partner.call()
            }
        }
        OptionCard {
            visible: sheet.partner.phone !== ""
            iconName: Icons.chat
            text: "WhatsApp"
            detail: `Message ${sheet.partner.name}`
            onClicked: {
                sheet.accept()
                sheet.partner.chat()
            }
        }
        OptionCard {
            iconName: Icons.help
            text: "Tillora team"
            detail: "Help with the app"
            onClicked: {
                sheet.accept()
                sheet.partner.askTillora()
            }
        }
    }
}
