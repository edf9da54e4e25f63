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
    readonly property PagedHistory history: ledger.history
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
    Label {
        width: parent.width
        visible: text !== ""
        topPadding: 14
        bottomPadding: 14
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        text: rows.whyEmpty
        color: WinPalette.textSecondary
    }
    WinRetry {
        width: parent.width
        visible: message !== ""
        message: rows.history.error
        onRetry: rows.history.retry()
    }
    Item {
        width: parent.width
        height: 56
        visible: rows.history.loading
        ProgressRing { anchors.centerIn: parent }
    }
    LinkButton {
        x: rows.whyEmpty !== "" ? (parent.width - width) / 2 : 0
        topPadding: Space.medium
        visible: rows.goesOn && !rows.history.loading && rows.history.error === "" && rows.history.hasOlder
        text: "Load older"
        onClicked: rows.history.loadOlder()
    }
}
