import QtQuick
import Tillora.Touch
import ".."

// One of many, with a search.
TouchShot {
    Component.onCompleted: question.open()
    PickDialog {
        id: question
        title: "Choose country"
        selected: "IN"
        items: [{value: "DE", text: "Germany", mark: "🇩🇪", trailing: "+49"}, {value: "IN", text: "India", mark: "🇮🇳", trailing: "+91"}, {value: "NP", text: "Nepal", mark: "🇳🇵", trailing: "+977"},
                {value: "LK", text: "Sri Lanka", mark: "🇱🇰", trailing: "+94"}, {value: "GB", text: "United Kingdom", mark: "🇬🇧", trailing: "+44"}, {value: "A", text: "Argentina"}, {value: "B", text: "Brazil"},
                {value: "C", text: "Chile"}, {value: "D", text: "Denmark"}, {value: "E", text: "Estonia"}]
    }
}
