pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Windows

// The delivery apps whose orders are keyed in here.
FocusScope {
    id: page
    required property string restaurantId
    property PlatformsController controller: PlatformsController {
        restaurantId: page.restaurantId
        onChanged: {                         // it may have been deleted on another device
            const open = both.opened?.properties.platformId ?? ""
            if (open !== "" && !has(open) && !both.form?.unsaved)
                both.end(undefined)
        }
    }
    readonly property alias pages: both

    function open(platformId: string, suggestion: string): void { both.open("WinPlatformForm", {restaurantId, platformId, suggestion}) }

    ListAndForm {
        id: both
        anchors.fill: parent
        focus: true
        beside: width >= 860
        formWidth: Math.min(560, Math.round(width * 0.52))
        icon: Icons.delivery
        title: "Pick a platform"
        hint: page.controller.isEmpty ? "Set up Swiggy or Zomato, or add your own." : "Choose one on the left to change its terms, or add a platform."
        ScrollPane {
            anchors.fill: parent
            margin: 32                       // as the settings beside it
            above: 24
            below: 40
            spacing: 14
            WinPageHeader {
                width: parent.width
                title: "Online orders"
                Button { main: true; icon.name: Icons.add; text: "Add platform"; onClicked: page.open("", "") }
            }
            Label {
                width: parent.width
                wrapMode: Text.Wrap
                text: "Swiggy, Zomato and other apps. Key their orders in on a Delivery bill: Tillora marks prices up, works out the commission, fees and payout, and keeps what each platform owes you in its own account. When a payout lands, move it to your bank with Accounts → Transfer. " + page.controller.afterPayout
                color: WinPalette.textSecondary
            }
            RowsCard {
                Repeater {
                    model: page.controller.platforms
                    RecordRow {
                        id: app
                        required property string platformId
                        required property string name
                        required property string initials
                        required property string terms
                        required property bool hidden
                        title: name
                        detail: terms
                        badge: hidden ? "Hidden" : ""
                        opens: true
                        selected: both.shown?.platformId === platformId
                        onClicked: page.open(platformId, "")
                        lead: WinMonogram { size: 36; quiet: app.hidden; text: app.initials }
                    }
                }
                Repeater {
                    model: page.controller.suggestions
                    RecordRow {
                        id: known
                        required property var modelData
                        title: modelData.name
                        detail: modelData.detail
                        opens: true
                        selected: both.shown?.suggestion === modelData.name
                        onClicked: page.open("", modelData.name)
                        lead: WinMonogram { size: 36; quiet: true; text: known.modelData.initials }
                    }
                }
            }
        }
    }
}
