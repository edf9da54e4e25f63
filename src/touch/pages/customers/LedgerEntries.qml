pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Touch

// The entries of an account of a customer or supplier, and at their end what is still to come.
Column {
    id: rows
    required property var ledger             // CustomerLedger or SupplierController
    required property string whyEmpty
    property bool goesOn: false              // older ones can be loaded
    width: parent?.width ?? 0
    Repeater {
        model: rows.ledger.entries
        LedgerEntry {
            required property string entryId
            required entry
            required heading
            opens: true
            onOpened: rows.ledger.openEntry(entryId)
        }
    }
    HistoryFoot {
        history: rows.ledger.history
        whyEmpty: rows.whyEmpty
        goesOn: rows.goesOn
    }
}
