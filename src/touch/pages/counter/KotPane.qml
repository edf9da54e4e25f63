pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// What the kitchen got of the bill beside it.
ScrollPane {
    id: pane
    required property var kots               // summary, batches
    margin: Fit.margin(width, 720, Space.large)
    above: Space.large
    below: 24
    spacing: Space.medium
    Column {
        width: parent.width
        spacing: 2
        Label { width: parent.width; text: pane.kots.summary ?? ""; font: Type.section }
        Caption { width: parent.width; wrapMode: Text.Wrap; text: "Sent to the kitchen. Check the bill against these, or tap Add items for more." }
    }
    Repeater {
        model: pane.kots.batches ?? []
        KotCard {
            required property var modelData
            enabled: false                   // it only shows
            opacity: 1
            kot: modelData
        }
    }
}
