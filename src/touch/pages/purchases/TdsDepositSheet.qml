import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Tax that was held back from suppliers goes to the government.
FormSheet {
    id: sheet
    required property string restaurantId
    form: TdsDepositForm { id: deposit; restaurantId: sheet.restaurantId }
    title: "Deposit TDS"
    subtitle: deposit.intro
    saveLabel: "Record deposit"
    Column {
        width: parent.width
        spacing: Space.large
        SumField { field: "amount"; prefix: deposit.symbol; autofocus: true; validator: NumberRule {} }
        Box { PickRow { field: "accountId"; text: "Paid from"; options: deposit.accounts } }
        FormText { field: "challan"; label: "Challan number"; optional: true; placeholderText: "CIN or BSR + serial" }
    }
}
