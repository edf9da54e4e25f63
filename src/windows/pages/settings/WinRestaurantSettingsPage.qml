import QtQuick
import Tillora.Windows

WinSettingsScaffold {
    id: page
    required property string restaurantId
    property RestaurantSettingsController controller: RestaurantSettingsController { restaurantId: page.restaurantId }
    title: "Restaurant"
    tabs: ["Profile", "Contact", "Tax", "Region", "Hours"]
    onTabChosen: index => tab = index
    actions: Button {
        id: save
        main: true
        enabled: !page.controller.saving
        soon: page.controller.saving
        text: "Save changes"
        onClicked: page.controller.save()
        Binding { target: save.contentItem; property: "visible"; value: !page.controller.saving }
        ProgressRing {
            anchors.centerIn: parent
            visible: page.controller.saving
            size: 16
            color: WinPalette.onAccent
        }
    }

    LogoCard { controller: page.controller }
    Column {
        width: parent.width
        visible: page.tab === 0
        WinSettingsSection { text: "Profile" }
        WinSettingsGroup {
            SettledTile { title: "Restaurant name"; subtitle: "Shown on bills, the QR menu and kitchen tickets"; value: page.controller.name }
        }
        WinNote { text: "Set when the restaurant was added" }
    }
    Column {
        width: parent.width
        visible: page.tab === 1
        WinSettingsSection { text: "Contact" }
        WinSettingsGroup {
            RestaurantText {
                controller: page.controller
                field: "phone"
                title: "Phone number"
                prefix: page.controller.dial
                placeholderText: "98765 43210"
            }
            RestaurantText { controller: page.controller; field: "email"; title: "Email"; placeholderText: "hello@example.com" }
            RestaurantText { controller: page.controller; field: "website"; title: "Website"; placeholderText: "www.example.com" }
            WinSettingTile {
                title: "Address"
                subtitle: "Optional"
                labels: true
                trailing: TextArea {
                    width: 280
                    label: "Address"
                    placeholderText: "Shop no., street, area, city, PIN code"
                    text: page.controller.draft.address
                    onTextEdited: page.controller.set("address", text)
                }
            }
        }
        WinSettingsSection { text: "Country and state" }
        WinSettingsGroup {
            SettledTile { title: "Country"; value: page.controller.country }
            SettledTile { visible: value !== ""; title: "State"; value: page.controller.state }
        }
        WinNote { text: "Set when the restaurant was added" }
    }
    Column {
        width: parent.width
        visible: page.tab === 2
        WinSettingsSection { text: "Tax and licences" }
        WinSettingsGroup {
            RestaurantText {
                controller: page.controller
                field: "gstin"
                title: "GSTIN"
                placeholderText: "22AAAAA0000A1Z5"
                validator: TextRule { characters: "0-9A-Z"; capitals: true; most: 15 }
            }
            RestaurantText {
                controller: page.controller
                field: "fssai"
                title: "FSSAI licence number"
                placeholderText: "14-digit number"
                validator: TextRule { characters: "0-9"; most: 14 }
            }
            RestaurantText {
                controller: page.controller
                field: "vatNo"
                title: "VAT number"
                placeholderText: "If your state charges VAT on liquor"
                validator: TextRule { capitals: true }
            }
            RestaurantText {
                controller: page.controller
                field: "taxId"
                title: "Tax ID"
                placeholderText: "PAN or other tax ID"
                validator: TextRule { capitals: true }
            }
        }
        WinNote { text: "All optional. Numbers you add here print on every bill." }
    }
    Column {
        width: parent.width
        visible: page.tab === 3
        WinSettingsSection { text: "Region" }
        WinSettingsGroup {
            WinSettingTile {
                title: "Currency"
                labels: true
                trailing: Select {
                    width: 280
                    label: "Currency"
                    placeholderText: page.controller.draft.currency
                    model: page.controller.currencies
                    value: page.controller.draft.currency
                    onChanged: value => page.controller.set("currency", value)
                }
            }
            SettledTile { title: "Time zone"; subtitle: "As set on this computer"; value: page.controller.timeZone }
            SettledTile { title: "Date format"; subtitle: "28/11/2026"; value: "DD/MM/YYYY" }
            WinSettingTile {
                title: "Time format"
                trailing: WinSegmented {
                    segments: [{value: false, text: "12-hour · 9:30 PM"}, {value: true, text: "24-hour · 21:30"}]
                    selected: page.controller.hours24
                    onChanged: value => page.controller.hours24 = value
                }
            }
            WinSettingTile {
                title: "Week starts on"
                trailing: WinSegmented {
                    segments: [{value: 0, text: "Monday"}, {value: 6, text: "Sunday"}, {value: 5, text: "Saturday"}]
                    selected: page.controller.firstDay
                    onChanged: value => page.controller.firstDay = value
                }
            }
        }
    }
    Column {
        width: parent.width
        visible: page.tab === 4
        WinSettingsSection { text: "Hours" }
        WinSettingsGroup {
            OpeningHours { controller: page.controller }
        }
    }
}
