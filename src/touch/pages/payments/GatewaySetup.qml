import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The keys of the restaurant's own gateway, where its money goes, and where guests find it.
FormScope {
    id: setup
    required property string restaurantId
    readonly property GatewayForm gateway: GatewayForm { restaurantId: setup.restaurantId }
    readonly property var errors: gateway.errors
    readonly property bool unsaved: gateway.unsaved
    readonly property bool isThere: !gateway.loading && gateway.loadError === ""
    form: gateway

    Caption { anchors.centerIn: parent; visible: setup.gateway.loading; text: "Loading…" }
    EmptyState {
        anchors.verticalCenter: parent.verticalCenter
        visible: setup.gateway.loadError !== ""
        icon: Icons.card
        title: setup.gateway.loadError
        action: "Try again"
        onActionWanted: setup.gateway.load()
    }
    ScrollPane {
        anchors { top: parent.top; bottom: foot.top }
        width: parent.width
        visible: setup.isThere
        above: 10
        below: Space.large
        spacing: 10
        onDragStarted: Keyboard.hide()
        Notice {
            x: Fit.margin(parent.width)
            width: parent.width - 2 * x
            visible: !setup.gateway.ready
            iconName: Icons.warning
            text: "Online payments are not available yet. Please check again in a few days."
        }
        SettingsCard {
            title: "Your payment gateway"
            help: "Guests pay into your own Cashfree, Razorpay or Paytm account. Paste the keys from its dashboard."
            StateCard { visible: setup.gateway.hasGateway; tone: Tint.Success; text: setup.gateway.savedTitle; detail: Fit.parts(setup.gateway.savedDetail) }
            SegmentedTabs { field: "kind"; options: Array.from(setup.gateway.kinds) }
            Caption { width: parent.width; wrapMode: Text.Wrap; text: setup.gateway.help }
            SegmentedTabs { field: "mode"; plain: true; options: [{value: "test", text: "Test"}, {value: "live", text: "Live"}] }
            FormText {
                field: "keyId"
                label: setup.gateway.keyLabel
                placeholderText: setup.gateway.keyHint
                hints: Qt.ImhNoPredictiveText | Qt.ImhNoAutoUppercase
            }
            FormText {
                field: "secret"
                label: setup.gateway.secretLabel
                placeholderText: setup.gateway.keepsSecret ? "Leave empty to keep the saved one" : ""
                help: setup.gateway.secretHelp
                hints: Qt.ImhSensitiveData | Qt.ImhNoPredictiveText | Qt.ImhNoAutoUppercase
            }
            FormText {
                visible: setup.gateway.hasWebsiteName
                field: "websiteName"
                label: "Website name"
                help: "WEBSTAGING for Test, DEFAULT for Live, unless Paytm gave you another."
                hints: Qt.ImhNoPredictiveText
            }
        }
        SettingsCard {
            title: "Paid into"
            help: "The money account your gateway settles to. Online payments are posted to it as sales."
            OptionBox { id: accounts; visible: options.length > 0; field: "accountId"; options: Array.from(setup.gateway.accounts) }
            Label { width: parent.width; visible: !accounts.visible; wrapMode: Text.Wrap; text: "No bank, UPI, wallet or other account yet."; color: Colors.muted }
            Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: setup.errors.accountId ?? ""; color: Colors.danger }
            TextButton {
                x: -horizontalPadding
                visible: setup.gateway.canAddAccount
                enabled: !setup.gateway.busy
                text: `Add a "${setup.gateway.kindName}" account`
                onClicked: setup.gateway.addAccount()
            }
        }
        SettingsCard {
            title: "Where guests pay"
            help: setup.gateway.hasGateway ? "Guests pay the whole bill at once, by UPI or card." : "Save your gateway first."
            Box {
                SwitchRow {
                    text: "Pay from the website"
                    help: "Guests pay their bill from the table QR, the delivery page and bill links"
                    enabled: setup.gateway.hasGateway || value
                    value: setup.gateway.paysOnSite
                    onChanged: on => setup.gateway.letPay("qr", on)
                }
                SwitchRow {
                    text: "Pay link on the printed bill"
                    help: setup.gateway.hasSite ? "The bill QR opens the pay page instead of UPI" : "Needs a website name: More → QR menu"
                    enabled: (setup.gateway.hasGateway && setup.gateway.hasSite) || value
                    value: setup.gateway.paysByBill
                    onChanged: on => setup.gateway.letPay("bq", on)
                }
            }
            Caption {
                width: parent.width
                wrapMode: Text.Wrap
                text: "Money goes straight to your gateway account; Tillora never holds it. Refunds are made from your gateway dashboard. Razorpay: turn on auto-capture (Account & Settings → Payment capture) so payments settle without waiting."
            }
            Button { width: parent.width; visible: setup.gateway.hasGateway; enabled: !setup.gateway.busy; danger: true; text: "Remove gateway"; onClicked: setup.gateway.disconnectGateway() }
        }
    }
    ActionBar {
        id: foot
        least: Space.page
        visible: setup.isThere && Keyboard.height === 0
        Column {
            width: parent.width
            spacing: Space.small
            Button {
                width: parent.width
                main: true
                enabled: setup.gateway.ready && !setup.gateway.busy && !setup.gateway.saving
                text: setup.gateway.saving ? "Checking…" : setup.gateway.hasGateway ? "Check and update" : "Check and save"
                onClicked: {
                    Keyboard.hide()
                    setup.gateway.save()
                }
            }
            Caption { width: parent.width; horizontalAlignment: Text.AlignHCenter; text: `Saving checks the keys with ${setup.gateway.kindName} first.` }
        }
    }
}
