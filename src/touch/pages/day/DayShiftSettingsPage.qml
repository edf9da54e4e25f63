pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// How the day opens and closes, and who takes turns at the tills.
SettingsForm {
    id: page
    required property string restaurantId
    form: DaySettingsForm { id: day; restaurantId: page.restaurantId; closes: true }
    title: "Day and shifts"
    saveLabel: day.saving ? "Saving…" : "Save"
    SettingsCard {
        title: "Open and close the day"
        help: "Closing the day counts the drawer and prints the Z report. When it is on, Reports shows Close day for a single day."
        Box {
            SwitchRow { field: "openDay"; text: "Start the day before billing"; help: value ? "The first bill of the day asks for the opening cash" : "Billing starts straight away" }
            SwitchRow { field: "closeDay"; text: "Close the day"; help: value ? "Reports → Close day counts the cash" : "Off: Reports has no Close day" }
            SwitchRow { visible: day.draft.closeDay; field: "reminds"; text: "Remind if the day is not closed"; help: value ? day.remindText : "No reminder" }
            TimeRow { visible: day.draft.closeDay && day.draft.reminds; field: "remindAt"; text: "Remind at" }
        }
    }
    SettingsCard {
        title: "Shifts"
        help: "For a till shared by billers, e.g. one from 8 am to 1 pm and another from 1 pm to 10 pm. Each starts their shift with their own PIN and the cash they take over; Change shift counts the drawer and hands it to the next biller."
        Box {
            SwitchRow { field: "shiftsOn"; text: "Billers work in shifts"; help: value ? "Billing waits until a biller starts a shift" : "Off" }
            Repeater {
                model: day.billers
                Entry {
                    required property var modelData
                    iconName: Icons.customer
                    ruled: false
                    text: modelData.text
                    detail: modelData.detail
                    onClicked: Routes.ask("BillerSheet", {restaurantId: page.restaurantId, settings: day, key: modelData.key}, null)
                }
            }
        }
        Caption {
            width: parent.width
            visible: day.draft.shiftsOn && day.billers.length === 0
            wrapMode: Text.Wrap
            text: "Add the billers who share the till."
        }
        Button {
            width: parent.width
            enabled: day.canAdd
            icon.name: Icons.add
            text: "Add biller"
            onClicked: Routes.ask("BillerSheet", {restaurantId: page.restaurantId, settings: day, key: ""}, null)
        }
    }
}
