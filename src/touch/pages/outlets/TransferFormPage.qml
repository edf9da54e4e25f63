pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Stock for another outlet, or asked of it.
SettingsForm {
    id: page
    required property string restaurantId
    property bool sends: true
    readonly property var other: transfer.outlet
    form: TransferForm {
        id: transfer
        restaurantId: page.restaurantId
        sends: page.sends
        onDiffers: sent => Navigation.push("TransferPage", {restaurantId: page.restaurantId, transfer: sent})
    }
    title: sends ? "Send stock" : "Request stock"
    saveLabel: sends ? "Send stock" : "Send request"
    savingLabel: "Sending…"
    canSave: !saving && transfer.canSend
    SettingsCard {
        title: page.sends ? "To" : "From"
        Box {
            Entry {
                enabled: !page.saving
                iconName: Icons.store
                text: page.other.name ?? "Choose an outlet"
                detail: page.other.detail ?? ""
                ruled: false
                onClicked: transfer.chooseOutlet()
            }
        }
        Notice { visible: transfer.needsInvoice; iconName: Icons.warning; text: "The two outlets have different GSTINs, so this transfer is a taxable supply: issue a tax invoice for it from your accounting software. Tillora's transfer note is not one." }
    }
    SettingsCard {
        title: "Items"
        Box {
            visible: items.count > 0
            Repeater {
                id: items
                model: transfer.lines
                onItemAdded: (place, line) => Qt.callLater((line as BatchLine).begin)         // how much is the next thing to say
                BatchLine {
                    required property string itemId
                    required line
                    enabled: !page.saving
                    onChanged: quantity => transfer.setQuantity(itemId, quantity)
                    onRemoved: transfer.drop(itemId)
                }
            }
        }
        Caption { visible: transfer.loading; text: "Loading what they have…" }
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: transfer.error; color: Colors.danger }
        Button { width: parent.width; visible: transfer.error !== ""; icon.name: Icons.retry; text: "Try again"; onClicked: transfer.retry() }
        Button {
            width: parent.width
            visible: transfer.error === ""
            enabled: !page.saving && transfer.canAdd
            icon.name: Icons.add
            text: "Add an item"
            onClicked: transfer.add()
        }
    }
    SettingsCard {
        FormText {
            field: "markup"
            visible: page.sends
            enabled: !page.saving
            label: "Markup on cost"
            optional: true
            suffix: "%"
            hints: Qt.ImhFormattedNumbersOnly
            validator: NumberRule { digits: 4; decimals: 3 }
            help: "Transfer price = this outlet's cost + markup. It becomes the receiving outlet's cost."
        }
        FormText { field: "note"; enabled: !page.saving; label: "Note"; optional: true; maximumLength: 300 }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: page.sends ? "Stock leaves this outlet now and arrives at the other when they receive it." : "The other outlet sends what it can; stock moves when they send it." }
    }
}
