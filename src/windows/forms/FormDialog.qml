import QtQuick
import Tillora.Kit
import Tillora.Windows

// The form of a small record, such as a category, in a dialog. It opens as soon as it is made, and is gone once it has closed:
//     Component { id: stationDialog; WinStationDialog {} }
//     … onClicked: stationDialog.createObject(page, {restaurantId: page.restaurantId, stationId})
// What it saves and deletes is its `form`; its controls name their `field`.
Dialog {
    id: dialog
    required property var form           // a RecordForm
    default property alias fields: column.data
    signal answered(var result)          // what was stored; null: deleted
    canConfirm: !form.saving
    onConfirmed: form.save()
    onRemoved: form.remove()
    onClosed: destroy()
    Component.onCompleted: open()
    FormScope {
        width: dialog.availableWidth
        implicitHeight: column.height
        focus: true
        form: dialog.form
        onSubmitted: if (dialog.canConfirm) dialog.confirmed()
        Column {
            id: column
            width: parent.width
            spacing: Space.medium
        }
    }
    Connections {
        target: dialog.form
        function onFinished(result: var): void {
            dialog.answered(result ?? null)
            dialog.close()
        }
    }
}
