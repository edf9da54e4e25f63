import QtQuick
import Tillora.Pages as Pages
import Tillora.Touch

// A setting that is a time of day, in minutes after midnight.
ValueRow {
    id: row
    property string field                    // of the form
    property int minutes: at.value ?? 0
    property bool hours24: false
    readonly property Pages.FormField at: Pages.FormField { control: row; name: row.field }
    signal changed(int minutes)
    value: Pages.ClockText.of(minutes, hours24)
    onClicked: Routes.ask("TimeSheet", {title: text, minutes, hours24}, take)

    function take(minutes: int): void {
        at.set(minutes)
        changed(minutes)
    }
}
