import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Days, ticks and facts.
T.ApplicationWindow {
    id: window
    visible: true
    color: WinPalette.layer
    Row {
        x: Space.page
        y: Space.page
        spacing: Space.page
        Column {
            width: 300
            spacing: Space.medium
            CheckRow { text: "Main kitchen"; value: true }
            CheckRow { text: "Tandoor"; trailing: "Kitchen printer" }
            Panel {
                WinKeyValue { label: "Bills"; value: "42" }
                WinKeyValue { label: "GSTIN"; value: "27AAAAA0000A1Z5"; copied: true }
                WinKeyValue { label: "Registered address of the company"; value: "12 Laxmi Road, Sadashiv Peth, Pune 411030" }
                WinKeyValue { label: "Total"; value: "₹12,480"; bold: true; lined: true }
            }
            Panel {
                tone: Tint.Warning
                Label { text: "Due today"; font: Type.strong; color: WinPalette.toneInk[Tint.Warning] }
            }
            FactRow { icon.name: Icons.phone; name: "Phone"; value: "98450 12345" }
            FactRow { icon.name: Icons.birthday; name: "Birthday"; value: "1 January"; badge: "Tomorrow" }
        }
        Column {
            spacing: Space.medium
            DayField { label: "Date" }
            DayField {
                id: day
                label: "Expires"
                value: 20260814
                calendar: Calendar { first: 20260301; last: 20261231 }
            }
        }
        CardForm {
            width: 480
            height: 560
            title: "Edit account"
            canRemove: true
            wide: false
            FormCard {
                title: "Contact"
                subtitle: "Guests are called on this number."
                FieldPair {
                    WinField { label: "Phone"; text: "98450 12345" }
                    WinAmountField { label: "Credit limit"; prefix: "₹"; optional: true }
                }
                WinSwitchRow { title: "Offer for new bills"; value: true }
                WinSwitchRow { title: "Show on the customer display"; subtitle: "With its QR code" }
            }
            FormCard {
                title: "Where"
                WinSelect { label: "Account"; options: [{value: 1, text: "Cash drawer"}]; value: 1 }
                WinChips { several: true; selected: [1, 3]; options: ["Mon", "Tue", "Wed"].map((text, i) => ({value: i + 1, text})) }
            }
        }
    }
    Component.onCompleted: {
        window.requestActivate()
        day.clicked()
    }
}
