pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Asks for the tip: one tap on what people usually give, or a number.
Sheet {
    id: dialog
    required property TipForm form
    title: form.isNew ? "Add tip" : "Tip"
    subtitle: "On top of the bill · not a sale, not taxed"
    confirmLabel: form.saveLabel
    removeLabel: form.isNew ? "" : "Delete"
    onConfirmed: form.save()
    onRemoveWanted: form.remove()
    Column {
        width: parent.width
        spacing: Space.medium
        ChipRow {
            margin: Space.page
            visible: dialog.form.presets.length > 0
            Repeater {
                model: dialog.form.presets
                Chip {
                    required property var modelData
                    required property int index
                    text: modelData.text
                    chosen: modelData.chosen
                    onClicked: dialog.form.take(index)
                }
            }
        }
        SegmentedTabs {
            options: [{value: true, text: "Percent %"}, {value: false, text: `Amount ${dialog.form.symbol}`}]
            selected: dialog.form.percent
            onChanged: value => dialog.form.percent = value
        }
        AmountPad {
            focus: true
            prefix: dialog.form.percent ? "" : dialog.form.symbol
            suffix: dialog.form.percent ? "%" : ""
            label: dialog.form.error || dialog.form.hint
            wrong: dialog.form.error !== ""
            text: dialog.form.value
            onChanged: text => dialog.form.value = text
            onSubmitted: dialog.confirmed()
            onScanned: dialog.form.refuseDish()
        }
        SectionLabel { text: "Who gets it" }
        Flow {
            width: parent.width
            spacing: Space.small
            Chip { text: "Pool · whole team"; chosen: dialog.form.pooled; onClicked: dialog.form.pool() }
            Repeater {
                model: dialog.form.people
                Chip {
                    required property var modelData
                    text: modelData.name
                    chosen: modelData.chosen
                    onClicked: dialog.form.toggle(modelData.id)
                }
            }
        }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: dialog.form.people.length === 0 ? "Go online once to load your staff list." : dialog.form.shares }
    }
}
