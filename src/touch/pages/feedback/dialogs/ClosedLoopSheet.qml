pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What was done for a guest.
Sheet {
    id: sheet
    required property ClosedLoopForm form
    readonly property var done: form.done
    title: form.title
    subtitle: form.subtitle
    unsaved: form.unsaved
    pinned: Row {
        id: ways
        width: parent?.width ?? 0
        spacing: Space.small
        Button { width: (ways.width - ways.spacing) * 0.38; height: all.height; text: "Save only"; onClicked: sheet.form.save(false) }
        Button { id: all; width: (ways.width - ways.spacing) * 0.62; main: true; text: "Save and mark done"; onClicked: sheet.form.save(true) }
    }
    Column {
        width: parent.width
        spacing: Space.large
        Flow {
            width: parent.width
            spacing: Space.small
            Repeater {
                model: sheet.form.actions
                Chip { required property string modelData; many: true; text: modelData; chosen: sheet.done.includes(modelData); onClicked: sheet.form.turn(modelData) }
            }
        }
        FormText { label: "Note · only staff see it"; lines: 3; maximumLength: 200; text: sheet.form.text; onChanged: text => sheet.form.text = text }
    }
}
