pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The restaurant's page on the web: where it is, what guests can do there, and the codes that lead to it.
Page {
    id: page
    property string restaurantId
    property WebsiteController site: WebsiteController { restaurantId: page.restaurantId }
    readonly property bool isNamed: site.name !== ""
    readonly property var hours: site.deliveryHours
    title: "QR menu website"
    tinted: true
    ScrollPane {
        anchors.fill: parent
        visible: !page.site.loading
        above: 10
        below: Space.large
        spacing: 10
        SettingsCard {
            title: "Website name"
            help: page.isNamed ? "Guests open your menu at this address." : "Pick a name to put your menu online."
            Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: page.site.loadError; font: Type.small; color: Colors.danger }
            Column {
                width: parent.width
                spacing: 6
                TextField {
                    width: parent.width
                    label: "Website name"
                    text: page.site.typed
                    suffix: `.${page.site.domain}`
                    maximumLength: 30
                    inputMethodHints: Qt.ImhLowercaseOnly | Qt.ImhNoPredictiveText
                    onTextEdited: page.site.type(text)
                }
                Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: page.site.answer; color: page.site.free ? Colors.brand : Colors.muted }
            }
            Flow {
                width: parent.width
                visible: page.site.suggestions.length > 0
                spacing: Space.small
                Repeater {
                    model: page.site.suggestions
                    Chip { required property string modelData; text: modelData; chosen: modelData === page.site.typed; onClicked: page.site.type(modelData) }
                }
            }
            Button { width: parent.width; visible: page.site.free; enabled: !page.site.claiming; main: true; text: page.isNamed ? "Change name" : "Claim and go live"; onClicked: page.site.claim() }
            Item {                           // copied where it stands
                width: parent.width
                height: Size.target
                visible: page.isNamed
                Label { width: parent.width - copy.width; height: parent.height; fontSizeMode: Text.HorizontalFit; minimumPixelSize: 12; text: page.site.address; font: Type.link; color: Colors.brand }
                IconButton { id: copy; anchors { right: parent.right; rightMargin: -11 } icon.name: Icons.copy; icon.width: 20; ink: Colors.brand; text: "Copy link"; onClicked: page.site.copyLink() }
            }
        }
        SettingsCard {
            visible: page.isNamed
            title: "Website design"
            help: "Template, colours, cover photo, about, Wi-Fi, Google Maps, Instagram, Zomato and Swiggy links."
            Row {
                id: ways
                width: parent.width
                spacing: Space.small
                ActionTile { width: (ways.width - 8) / 2; horizontalPadding: 4; text: "Design your website"; onClicked: Navigation.push("SiteDesignPage", {restaurantId: page.restaurantId}) }
                ActionTile { width: (ways.width - 8) / 2; horizontalPadding: 4; text: "Open your website"; onClicked: page.site.openSite() }
            }
        }
        SettingsCard {
            title: "Guests"
            help: page.isNamed ? "What guests can do from your website and table QRs." : "Claim a website name first."
            Box {
                Repeater {
                    model: page.site.switches
                    SwitchRow {
                        required property var modelData
                        enabled: modelData.enabled
                        text: modelData.title
                        help: modelData.subtitle
                        value: modelData.on
                        onChanged: on => page.site.turn(modelData.key, on)
                    }
                }
                ValueRow { visible: page.site.takesRatings; text: "Google review link"; value: page.site.reviewLink; detail: value === "" ? "Add" : ""; onClicked: page.site.editReviewLink() }
            }
        }
        SettingsCard {
            title: "Delivery"
            help: page.site.deliveryHelp
            Box {
                SwitchRow { enabled: page.site.mayDeliver; text: "Delivery orders from the website"; help: "Guests order for delivery and pay as you allow"; value: page.site.delivers; onChanged: on => page.site.turn("dl", on) }
                SwitchRow {
                    visible: page.site.delivers
                    enabled: page.site.maySetHours
                    text: "Same as opening hours"
                    help: value ? "Website deliveries follow your opening hours" : `Website deliveries ${page.hours.text}`
                    value: page.hours.text === undefined
                    onChanged: on => page.site.followOpeningHours(on)
                }
                TimeRow { visible: page.site.delivers && page.site.maySetHours && page.hours.text !== undefined; text: "Deliveries from"; minutes: page.hours.from ?? 0; onChanged: minutes => page.site.setHours(minutes, page.hours.until) }
                TimeRow { visible: page.site.delivers && page.site.maySetHours && page.hours.text !== undefined; text: "Deliveries until"; minutes: page.hours.until ?? 0; onChanged: minutes => page.site.setHours(page.hours.from, minutes) }
            }
            ActionTile { width: parent.width; visible: page.site.maySetDelivery; text: "Own delivery settings"; onClicked: page.site.openDelivery() }
        }
        SettingsCard {
            visible: page.isNamed
            title: "Table QR codes"
            help: "Each opens the menu for that table only. Codes use a random key, so a guest cannot reach another table by changing the link, and renaming keeps them working."
            Caption { width: parent.width; visible: page.site.codes.length === 1; wrapMode: Text.Wrap; text: "Add tables on the Tables tab first." }
            CodeGrid { codes: page.site.codes; onPicked: tableId => page.site.showCode(tableId) }
        }
    }
}
