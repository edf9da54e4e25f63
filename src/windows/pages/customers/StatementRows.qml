pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// The entries of a customer's account below their days, and at their end what is still to come.
Column {
    id: rows
    required property CustomerLedger ledger
    required property string whyEmpty
    property bool goesOn: false              // older ones can be loaded
    width: parent?.width ?? 0
    Column {
        x: -Space.small
        width: parent.width + 2 * Space.small
        Repeater {
            model: rows.ledger.entries
            LedgerRow {
                required property string entryId
                required entry
                required heading
                onOpened: rows.ledger.openEntry(entryId)
            }
        }
    }
    HistoryFoot {
        history: rows.ledger.history
        whyEmpty: rows.whyEmpty
        goesOn: rows.goesOn
    }
}
