import QtQuick
import QtQuick.Templates as T
import Tillora.Windows

// Controls whose page keeps their values.
T.ApplicationWindow {
    id: window
    width: 900
    height: 600
    visible: true
    property string station: "kitchen"
    property int asked: 0
    property int copies: 4
    property int opened: -1
    property int printed: 0
    property int tileWidth: 520
    property var photo: null
    property string photoUrl
    property string country: "IN"
    property int opens: 660
    property int submitted: 0
    property int food: 2
    property string view: "list"

    ScrollPane {
        id: pane
        width: 400
        height: 300
        Select {
            label: "Station"
            model: [{value: "kitchen", text: "Kitchen"}, {value: "balcony", text: "Balcony"}, {value: "bar", text: "Bar"}, {value: "tandoor", text: "Tandoor"}]
            value: window.station
            onChanged: value => window.station = value
        }
        Switch {
            label: "Refused"
            onChanged: ++window.asked
        }
        WinStepper {
            value: window.copies
            min: 1
            max: 5
            unit: "copies"
            onChanged: value => window.copies = value
        }
        EntryList {
            width: parent.width
            height: 120
            model: 50
            delegate: WinRow {
                id: row
                required property int index
                label: `Row ${index}`
                onClicked: window.opened = index
                onMenuWanted: at => menu.popup(row, at)
            }
        }
        Item { width: 1; height: 400 }
        WinField { label: "Far below" }
        WinPhotoField { url: window.photoUrl; target: window.photo }
    }
    Row {
        x: 440
        SuggestField {
            label: "Country"
            options: [{value: "IO", text: "British Indian Ocean Territory"}, {value: "IN", text: "India"}, {value: "NP", text: "Nepal"}]
            value: window.country
            onChanged: value => window.country = value
            onSubmitted: ++window.submitted
        }
        TimeField {
            label: "Opens"
            value: window.opens
            onChanged: value => window.opens = value
        }
    }
    Column {
        x: 440
        y: 60
        width: 300
        WinChips {
            options: [{value: 1, text: "Veg"}, {value: 2, text: "Non-veg"}, {value: 3, text: "Egg"}]
            selected: window.food
            onChanged: value => window.food = value
        }
        WinSegmented {
            segments: [{value: "list", text: "As a list"}, {value: "tiles", text: "As tiles"}]
            selected: window.view
            onChanged: value => window.view = value
        }
        WinKeyValue { label: "GSTIN"; value: "27AAAAA0000A1Z5"; copied: true }
    }
    Menu {
        id: menu
        MenuItem { text: "Print again"; onTriggered: ++window.printed }
    }
    WinSettingTile {
        y: 320
        width: window.tileWidth + 36
        title: "Printer"
        trailing: Button { text: "Choose" }
    }
}
