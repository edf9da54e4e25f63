import QtQuick
import Tillora.Pages as Pages
import Tillora.Touch

// A setting that is one of a list. The page keeps the value: it gives `selected` and listens to changed; in a form it may just name
// the `field`.
ValueRow {
    id: row
    required property var options            // {value, text, trailing, mark}
    property string field                    // of the form
    property var selected: at.value
    property string placeholderText: "Choose"
    property string title: text              // above the list
    readonly property Pages.FormField at: Pages.FormField { control: row; name: row.field }
    readonly property var chosen: options.find(option => option.value === selected)
    signal changed(var value)
    value: chosen?.text ?? placeholderText
    prompts: chosen === undefined
    onClicked: Routes.ask("PickDialog", {title, items: options, selected}, index => take(options[index].value))

    function take(value: var): void {
        at.set(value)
        changed(value)
    }
}
