import QtQuick
import Tillora.Kit
import Tillora.Touch
import ".."

// All that stands in forms; with large text.
TouchCanvas {
    textScale: 1.3
    SettingsForm {
        anchors.fill: parent
        title: "Edit supplier"
        canRemove: true
        tabs: [{value: 0, text: "Details"}, {value: 1, text: "Purchases"}]
        tab: 0
        SettingsCard {
            title: "Who they are"
            help: "Shown on purchases and in reports."
            FormField {
                label: "Name"
                TextField { width: parent.width; label: "Name"; text: "श्री कृष्णा डेयरी एंड स्वीट्स प्राइवेट लिमिटेड" }
            }
            FormField {
                label: "Phone"
                error: "Enter a 10-digit number"
                TextField { width: parent.width; label: "Phone"; prefix: "+91"; text: "98765"; invalid: true }
            }
            FormField {
                label: "Pays after"
                optional: true
                help: "0 for on delivery."
                TextField { width: parent.width; label: "Pays after"; suffix: "days"; placeholderText: "0" }
            }
            FormField {
                label: "Address"
                optional: true
                TextArea { label: "Address"; text: "14, Lotus Residency\n4th Cross, Indiranagar" }
            }
        }
        SettingsCard {
            title: "Orders"
            Box {
                SwitchRow { text: "Order by itself when stock is low"; help: "A draft is made each morning."; value: true }
                SwitchRow { text: "Not possible here"; enabled: false }
                ValueRow { text: "Category"; value: "காய்கறிகள் மற்றும் பழங்கள்" }
                ValueRow { text: "Account"; value: "Choose"; prompts: true; detail: "Pays the purchases" }
                CountRow { text: "Copies"; value: 1; least: 1; most: 5 }
            }
            OptionBox {
                options: [{value: 0, text: "Every day", help: "Also on holidays"}, {value: 1, text: "On weekdays"}]
                selected: 1
            }
        }
    }
}
