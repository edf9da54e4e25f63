pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// The end of a shift: what is to be handed over, and whether all is delivered.
Sheet {
    id: sheet
    required property RiderController rider
    signal answered()
    title: "End duty"
    confirmLabel: "Go off duty"
    canConfirm: rider.stillOpen === ""
    onConfirmed: answered()
    Column {
        width: parent.width
        spacing: Space.medium
        StatTile {
            text: "Cash in hand"
            value: sheet.rider.cash
            tone: sheet.rider.hasCash ? Tint.Warning : Tint.Neutral
        }
        Label {
            width: parent.width
            wrapMode: Text.Wrap
            text: sheet.rider.hasCash ? "Hand it over at the counter: someone there counts it and takes it from you." : "Nothing to hand over."
            color: Colors.inkSoft
        }
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: sheet.rider.stillOpen; font: Type.strong; color: Colors.danger }
        SectionLabel { visible: sheet.rider.collections.length > 0; text: "Collected today"; color: Colors.inkSoft }
        Repeater {
            model: sheet.rider.collections
            DataLine { required property var modelData; text: modelData.text; value: modelData.value }
        }
    }
}
