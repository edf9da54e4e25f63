pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Pages as Pages
import Tillora.Touch

// In which part of the restaurant a table stands. A field of the form.
FormField {
    id: choice
    required property var sections           // {value, text}
    label: "Section"
    field: "sectionId"
    Flow {
        width: parent.width
        spacing: 8
        Repeater {
            model: choice.sections
            Chip {
                required property var modelData
                text: modelData.text
                chosen: modelData.value === choice.at.value
                onClicked: choice.at.set(modelData.value)
            }
        }
    }
}
