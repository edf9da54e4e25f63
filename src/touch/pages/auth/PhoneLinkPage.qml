import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The mobile number that signs in to this account, too, from then on.
KeypadPage {
    id: page
    property PhoneLinkController controller: PhoneLinkController {}
    steps: 2
    title: "Add your\nmobile number"
    text: controller.digits
    action: "Send code"
    canAct: controller.ready
    onTyped: text => controller.edit(text)
    onActed: controller.send()
    onHelpWanted: controller.contactSupport()
    Rectangle {
        width: parent.width
        height: Math.max(64, number.height + 24)
        radius: Size.radius
        color: Colors.fill
        border.width: page.controller.error !== "" ? 1.5 : 0
        border.color: Colors.alarm
        Accessible.role: Accessible.StaticText
        Accessible.name: `Mobile number, +${page.controller.dial} ${page.controller.shown}`
        Pressable {
            id: country
            width: code.width + 40
            height: parent.height
            text: "Change country code"
            onClicked: {
                const items = page.controller.countries
                Routes.ask("PickDialog", {title: "Choose country", items, selected: page.controller.country}, index => page.controller.country = items[index].value)
            }
            Label { id: code; x: 14; height: parent.height; text: `+${page.controller.dial}`; font: Type.sheet; Accessible.ignored: true }
            Icon {
                anchors { left: code.right; leftMargin: 2; verticalCenter: parent.verticalCenter }
                name: Icons.chevronDown
                size: 18
                color: Colors.muted
            }
            FocusRing { shown: country.visualFocus; inside: true }
        }
        Label {
            id: number
            anchors { left: country.right; leftMargin: 8; right: parent.right; rightMargin: 12; verticalCenter: parent.verticalCenter }
            text: page.controller.shown || (page.controller.country === "IN" ? "98765 43210" : "Number")
            font: Type.make(24, Font.Bold, 0.8)
            color: page.controller.digits === "" ? Colors.faint : Colors.ink
            Accessible.ignored: true
        }
    }
    Label {
        width: parent.width
        wrapMode: Text.Wrap
        text: page.controller.error
        font: Type.small
        color: Colors.danger
    }
}
