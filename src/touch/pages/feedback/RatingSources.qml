pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Touch

// From which codes and pages the ratings come.
Card {
    id: card
    required property var sources            // {text, share, kind}
    readonly property var inks: ({receipt: Colors.action, table: Colors.accent, qr: Colors.edge})
    title: "Where ratings come from"
    visible: sources.length > 0
    Row {
        id: parts
        width: parent?.width ?? 0
        spacing: 2
        Repeater {
            model: card.sources
            Rectangle { required property var modelData; width: (parts.width - 2 * (card.sources.length - 1)) * modelData.share; height: 12; radius: 3; color: card.inks[modelData.kind] }
        }
    }
    Flow {
        width: parent?.width ?? 0
        topPadding: 10
        spacing: 14
        Repeater {
            model: card.sources
            Row {
                id: source
                required property var modelData
                spacing: 6
                Rectangle { anchors.verticalCenter: parent.verticalCenter; width: 10; height: 10; radius: 2; color: card.inks[source.modelData.kind] }
                Label { text: source.modelData.text; font: Type.small; color: Colors.inkSoft }
            }
        }
    }
}
