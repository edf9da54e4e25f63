import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// Fields with what they suggest.
T.ApplicationWindow {
    visible: true
    color: WinPalette.layer
    Row {
        x: Space.page
        y: Space.page
        spacing: 40
        SuggestField {
            label: "Country"
            value: "IN"
            options: [{value: "ID", text: "Indonesia", mark: "🇮🇩"}, {value: "IN", text: "India", mark: "🇮🇳"}, {value: "CN", text: "China", mark: "🇨🇳"}]
            Component.onCompleted: {
                open()
                text = "in"
                textEdited()
            }
        }
        TimeField {
            label: "Opens"
            value: 660
            Component.onCompleted: open()
        }
    }
}
