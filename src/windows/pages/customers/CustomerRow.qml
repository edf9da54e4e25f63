import QtQuick
import Tillora.Kit
import Tillora.Windows

// One customer, with what they owe or have paid in advance; or what unfolds the archived ones.
RecordRow {
    id: row
    required property string customerId
    required property string name
    required property string initials
    required detail
    required amount
    required property bool owes
    required property bool archived
    required property string chosen
    required property bool unfolded
    readonly property bool folds: customerId === ""
    title: name
    amountNote: amount === "" ? "" : owes ? "due" : "advance"
    ink: owes ? WinPalette.dangerInk : WinPalette.accentText
    selected: !folds && customerId === chosen
    opacity: archived ? 0.6 : 1
    lead: Item {
        width: 34
        height: 34
        WinMonogram {
            visible: !row.folds
            round: true
            quiet: true
            size: 34
            text: row.initials
        }
        Icon {
            anchors.centerIn: parent
            visible: row.folds
            size: 12
            name: row.unfolded ? Icons.chevronUp : Icons.chevronDown
            color: WinPalette.textSecondary
        }
    }
}
