pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The entries of a customer's account, and at their end what is still to come.
Column {
    id: rows
    required property CustomerLedger ledger
    required property string whyEmpty
    property bool goesOn: false              // older ones can be loaded
    readonly property PagedHistory history: ledger.history
    width: parent?.width ?? 0
    Repeater {
        model: rows.ledger.entries
        LedgerEntry { onOpened: rows.ledger.openEntry(entryId) }
    }
    Label {
        width: parent.width
        visible: text !== ""
        topPadding: Space.medium
        bottomPadding: Space.medium
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.Wrap
        text: rows.history.error || rows.whyEmpty
        color: Colors.muted
    }
    TextButton {
        anchors.horizontalCenter: parent.horizontalCenter
        visible: rows.history.error !== ""
        text: "Try again"
        onClicked: rows.history.retry()
    }
    Caption {
        width: parent.width
        visible: rows.history.loading
        topPadding: Space.medium
        bottomPadding: Space.medium
        horizontalAlignment: Text.AlignHCenter
        text: "Loading…"
    }
    TextButton {
        x: rows.whyEmpty !== "" ? (parent.width - width) / 2 : -horizontalPadding
        visible: rows.goesOn && !rows.history.loading && rows.history.error === "" && rows.history.hasOlder
        text: "Load older"
        onClicked: rows.history.loadOlder()
    }
}
