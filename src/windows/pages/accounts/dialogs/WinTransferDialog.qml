import Tillora.Pages
import Tillora.Windows

// Money that moves from one account to another.
FormDialog {
    id: dialog
    required property string restaurantId
    form: MoneyEntryForm {
        id: entry
        restaurantId: dialog.restaurantId
        mode: MoneyEntryForm.Transfer
    }
    maximumWidth: 480
    title: entry.title
    confirmLabel: entry.saveLabel
    MoneyEntryFields { entry: entry }
}
