pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// How the restaurant brings its orders: how far, for how much, and what its riders do at the door.
SettingsForm {
    id: page
    required property string restaurantId
    readonly property DeliverySettingsController settings: DeliverySettingsController {
        restaurantId: page.restaurantId
        closes: true
    }
    property var open: []                    // the sections that are unfolded
    readonly property var sectionOf: ({bands: "area", radius: "area", freeAbove: "area", minOrder: "area", minutes: "time", speed: "time", fee: "riderPay", feeKm: "riderPay"})
    form: settings
    title: "Own delivery"
    head: ChargePreview { settings: page.settings }
    Component.onCompleted: open = [settings.pin === "" ? "loc" : "", settings.bands.length === 0 && settings.draft.radius === "" ? "area" : ""]

    function turn(section: string): void { open = open.includes(section) ? open.filter(other => other !== section) : [...open, section] }

    Connections {
        target: page.settings
        function onComplained(field: string): void {     // it has to be in sight
            const section = page.sectionOf[field] ?? ""
            if (!page.open.includes(section))
                page.turn(section)
        }
    }
    component Part: FoldCard {
        required property string part
        unfolded: page.open.includes(part)
        onTurned: page.turn(part)
    }
    SettingsCard {
        Box { SwitchRow { field: "on"; text: "Own delivery with riders"; help: value ? "Delivery bills can be given to a rider" : "Set things up below, then switch on" } }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: "Your own riders deliver your orders. Riders join as staff with the Delivery role (Staff → Add staff)." }
    }
    Part {
        part: "loc"
        name: "Restaurant location"
        summary: page.settings.pin || "Not set yet: distance and charges need it"
        missing: page.settings.pin === ""
        about: "Where riders start from. Distance, delivery charges and the area all need it."
        Box {
            Entry {
                iconName: page.settings.pin === "" ? Icons.warning : Icons.place
                text: page.settings.pin || "Not set yet"
                leads: false
                ruled: false
                onClicked: page.settings.pickPin()
                TextButton { visible: page.settings.pin !== ""; text: "Clear"; onClicked: page.settings.clearPin() }
            }
        }
        Button { width: parent.width; chosen: page.settings.pin === ""; icon.name: Icons.map; text: "Pick on map"; onClicked: page.settings.pickPin() }
        FormField {
            label: "Location link"
            error: page.settings.errors.pasted ?? ""
            Row {
                id: paste
                width: parent.width
                spacing: Space.small
                TextField {
                    width: paste.width - use.width - paste.spacing
                    label: "Location link"
                    placeholderText: "Or paste a Google Maps link / lat, lng"
                    inputMethodHints: Qt.ImhUrlCharactersOnly
                    text: page.settings.pasted
                    invalid: (page.settings.errors.pasted ?? "") !== ""
                    onTextEdited: page.settings.paste(text)
                    onAccepted: page.settings.usePasted()
                }
                Button { id: use; height: Size.field; text: "Use"; onClicked: page.settings.usePasted() }
            }
        }
    }
    Part {
        part: "area"
        name: "Area and charges"
        summary: page.settings.summaries.area ?? ""
        about: "Distance is about 1.3 × the straight line from your location. With bands, anything past the last band is outside the delivery area."
        FormField {
            field: "bands"
            label: "Delivery charge"
            optional: true
            error: page.settings.bandsProblem
            help: page.settings.bands.length === 0 ? "No bands: delivery is free at any distance." : "Past the last band is outside the delivery area."
            Column {
                width: parent.width
                spacing: Space.small
                Repeater {
                    model: page.settings.bands.length        // the same rows go on while somebody types
                    ChargeBand {
                        required property int index
                        readonly property var band: page.settings.bands[index] ?? {km: "", fee: ""}
                        km: band.km
                        fee: band.fee
                        symbol: page.settings.symbol
                        onTyped: (km, fee) => page.settings.setBand(index, km, fee)
                        onRemoved: page.settings.removeBand(index)
                    }
                }
                Button { width: parent.width; enabled: page.settings.canAddBand; icon.name: Icons.add; text: enabled ? "Add a band" : "At most 10 bands"; onClicked: page.settings.addBand() }
            }
        }
        FormText { field: "radius"; label: "Delivery radius"; optional: true; placeholderText: "e.g. 5"; suffix: "km"; hints: Qt.ImhFormattedNumbersOnly; help: "Empty: no limit other than the charge bands." }
        AmountText { field: "freeAbove"; label: "Free delivery above"; optional: true; prefix: page.settings.symbol; help: "Bills of this amount or more pay no delivery charge." }
        AmountText { field: "minOrder"; label: "Minimum order"; optional: true; prefix: page.settings.symbol }
    }
    Part {
        part: "time"
        name: "Timing"
        summary: page.settings.summaries.time ?? ""
        about: "For the time shown to customers and riders."
        FormText { field: "minutes"; label: "Cooking and packing"; suffix: "min"; hints: Qt.ImhDigitsOnly }
        FormText { field: "speed"; label: "Riders' average speed"; suffix: "km/h"; hints: Qt.ImhDigitsOnly; help: "5 to 80 km/h. City traffic is about 20." }
    }
    Part {
        part: "pay"
        name: "Payment"
        summary: page.settings.summaries.pay ?? ""
        about: "Prepaid sends the customer a UPI link for the exact amount, paid into the UPI account set for the bill QR (Billing settings → Receipts). A merchant UPI ID works best."
        OptionBox { field: "pay"; options: page.settings.payments }
    }
    Part {
        part: "door"
        name: "At the door"
        summary: page.settings.summaries.door ?? ""
        Box {
            SwitchRow { field: "other"; text: "Riders may record \"Other\""; help: "For a card on a portable card machine" }
            SwitchRow { field: "code"; text: "Code from the customer"; help: "The customer tells the rider a 4-digit code to mark it delivered" }
            SwitchRow { field: "photo"; text: "Photo at the door"; help: "Riders take a photo to mark it delivered" }
            SwitchRow { field: "whatsApp"; text: "WhatsApp messages to the customer"; help: "Out for delivery (with a tracking link) and delivered" }
        }
    }
    Part {
        part: "riderPay"
        name: "Rider pay estimate"
        summary: page.settings.summaries.riderPay ?? ""
        about: "Only for the Own delivery report: what each rider earned at these rates. Not payroll."
        AmountText { field: "fee"; label: "Per delivery"; optional: true; prefix: page.settings.symbol }
        AmountText { field: "feeKm"; label: "Per km"; optional: true; prefix: page.settings.symbol }
    }
}
