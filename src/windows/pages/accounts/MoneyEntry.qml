import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Money that is noted on the page of an account, one entry after the other.
FormScope {
    id: scope
    required property string restaurantId
    required property string accountId
    readonly property bool unsaved: entry.unsaved
    width: parent?.width ?? 0
    implicitHeight: column.height
    form: MoneyEntryForm {
        id: entry
        restaurantId: scope.restaurantId
        accountId: scope.accountId
        onFinished: if (scope.activeFocus) fields.begin()
    }
    onSubmitted: if (entry.unsaved) entry.save()             // not for the second Enter of somebody in a hurry
    Column {
        id: column
        width: parent.width
        spacing: Space.medium
        WinSegmented {
            width: parent.width
            expand: true
            segments: entry.modes
            selected: entry.draft.mode
            onChanged: mode => entry.set("mode", mode)
        }
        MoneyEntryFields { id: fields; entry: entry }
        Button { main: true; enabled: !entry.saving; text: entry.saveLabel; onClicked: entry.save() }
    }
}
