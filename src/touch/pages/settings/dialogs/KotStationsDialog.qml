import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The stations whose KOTs print on one printer.
Sheet {
    id: sheet
    required property KotStationsForm form
    title: "Stations"
    confirmLabel: "Save"
    onConfirmed: form.save()
    Column {
        width: parent.width
        spacing: Space.medium
        SegmentedTabs {
            options: [{value: false, text: "Choose"}, {value: true, text: "All other stations"}]
            selected: sheet.form.takesAll
            onChanged: value => sheet.form.takesAll = value
        }
        ChipSet {
            visible: !sheet.form.takesAll
            options: Array.from(sheet.form.stations).map(station => ({value: station.id, text: station.name}))
            selected: sheet.form.taken
            onChanged: values => options.forEach(station => sheet.form.take(station.value, values.includes(station.value)))
        }
        Label {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: sheet.form.stationsHint
            color: Colors.muted
        }
    }
    pinned: Label {
        width: parent?.width ?? 0
        visible: text !== ""
        bottomPadding: Space.small
        wrapMode: Text.Wrap
        text: sheet.form.problem
        font: Type.small
        color: Colors.danger
        Accessible.role: Accessible.AlertMessage
    }
}
