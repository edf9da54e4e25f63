import QtQuick
import Tillora.Kit
import Tillora.Windows

// Whether guests can pay a bill by scanning it, and to whom.
Column {
    id: section
    required property UpiQrForm form
    readonly property alias idField: upiId
    width: parent?.width ?? 0
    WinSettingsSection { text: "UPI payment QR" }
    WinSettingsGroup {
        WinToggleTile {
            title: "UPI QR on bill"
            subtitle: "On unpaid bills, and bills paid by UPI"
            value: section.form.on
            onChanged: value => section.form.on = value
        }
        WinSettingTile {
            visible: section.form.on && section.form.accounts.length > 1
            title: "Pay into"
            labels: true
            trailing: Select {
                width: 280
                label: "Pay into"
                model: section.form.accounts
                value: section.form.picked
                onChanged: value => section.form.picked = value
            }
        }
        WinSettingTile {
            visible: section.form.on && section.form.picked === ""
            title: "Your UPI ID"
            labels: true
            subtitle: "In your UPI app, under your profile or your QR code. A business (merchant) UPI ID works best."
            trailing: TextField {
                id: upiId
                width: 280
                label: "Your UPI ID"
                placeholderText: "yourshop@okbank"
                inputMethodHints: Qt.ImhEmailCharactersOnly
                invalid: section.form.problem !== ""
                validator: TextRule { characters: "\\S" }
                text: section.form.typed
                onTextEdited: section.form.typed = text
            }
            below: [
                Caption {
                    width: parent?.width ?? 0
                    visible: text !== ""
                    wrapMode: Text.Wrap
                    text: section.form.problem
                    color: WinPalette.dangerInk
                },
                WinIconLabel {
                    visible: section.form.hint !== ""
                    icon: Icons.accounts
                    label: section.form.hint.replace("More → ", "")      // the desktop has Accounts beside the settings
                }
            ]
        }
    }
    WinNote {
        text: "A QR with the exact amount due prints on the bill. The customer scans it with any UPI app (GPay, PhonePe, Paytm, BHIM) and the money goes straight to your UPI ID. Check your UPI app to see it arrive."
    }
}
