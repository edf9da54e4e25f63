pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// How far the photos are: sent, read, compared.
Column {
    id: steps
    required property MenuScanController scan
    readonly property bool sending: scan.stage === MenuScanController.Sending
    width: parent?.width ?? 0
    spacing: Space.medium
    Repeater {
        model: [steps.sending ? "Sending photos" : "Photos sent", "Reading items and prices", "Matching with your menu"]
        Item {
            id: step
            required property string modelData
            required property int index
            readonly property bool past: index < steps.scan.stage
            readonly property bool now: index === steps.scan.stage
            width: steps.width
            height: Math.max(28, words.height)
            Rectangle {
                id: circle
                width: 26
                height: 26
                radius: 13
                visible: !step.now
                color: step.past ? Colors.action : "transparent"
                border.width: step.past ? 0 : 1.5
                border.color: Colors.line
                Icon { anchors.centerIn: parent; visible: step.past; name: Icons.check; size: 16; color: "white" }
            }
            WaitArc {
                width: 26
                height: 26
                visible: step.now
                part: steps.sending ? Math.max(0.05, steps.scan.sent) : 0.3
                color: Colors.brand
                track: Colors.line
                RotationAnimation on rotation { running: step.now && !steps.sending && !Motion.reduced; loops: Animation.Infinite; from: 0; to: 360; duration: 1200 }
            }
            Label {
                id: words
                anchors { left: circle.right; leftMargin: 12; right: count.left; verticalCenter: parent.verticalCenter }
                wrapMode: Text.Wrap
                text: step.modelData
                font: step.now ? Type.strong : Type.body
                color: step.past || step.now ? Colors.ink : Colors.muted
            }
            Label {
                id: count
                anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                visible: step.now && steps.sending
                text: steps.scan.sentText
                color: Colors.muted
            }
        }
    }
}
