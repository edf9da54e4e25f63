import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Somebody who takes turns at the tills: their name, PIN and usual shift.
FormSheet {
    id: sheet
    required property string restaurantId
    required property DaySettingsForm settings
    property string key
    form: BillerForm { id: biller; restaurantId: sheet.restaurantId; settings: sheet.settings; key: sheet.key }
    title: key === "" ? "Add biller" : "Change biller"
    removeLabel: key === "" ? "" : "Remove"
    saveLabel: "Done"

    function ask(field: string, title: string, minutes: int): void {
        Routes.ask("TimeSheet", {title, minutes: minutes < 0 ? (field === "from" ? 480 : 780) : minutes}, at => biller.set(field, at))
    }

    Column {
        width: parent.width
        spacing: Space.large
        FormText { field: "name"; label: "Name"; autofocus: true; maximumLength: 40 }
        FormField {
            field: "pin"
            label: sheet.key === "" ? "PIN (4–6 digits)" : "New PIN (empty keeps it)"
            PinField { width: parent.width; label: "PIN"; text: biller.draft.pin; onTextEdited: biller.set("pin", text) }
        }
        FormField {
            field: "again"
            label: "PIN again"
            PinField { width: parent.width; label: "PIN again"; text: biller.draft.again; onTextEdited: biller.set("again", text) }
        }
        FormField {
            label: "Usual shift"
            optional: true
            field: "hours"
            help: "Picks them first at that time, and reminds the till to change shift when it ends."
            Box {
                ValueRow { text: "Starts"; value: biller.fromText; detail: "Not set"; onClicked: sheet.ask("from", "Shift starts", biller.draft.from) }
                ValueRow { text: "Ends"; value: biller.toText; detail: "Not set"; onClicked: sheet.ask("to", "Shift ends", biller.draft.to) }
            }
        }
        TextButton {
            visible: biller.draft.from >= 0 || biller.draft.to >= 0
            text: "Clear"
            onClicked: {
                biller.set("from", -1)
                biller.set("to", -1)
            }
        }
    }
}
