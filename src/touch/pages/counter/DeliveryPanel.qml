pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Where an own delivery goes, who brings it and how it is paid. While all is known it says so in one line; what is missing is red, and what
// cures it stands out.
Column {
    id: panel
    required property CartPane cart
    readonly property var draft: cart.delivery
    width: parent?.width ?? 0
    spacing: Space.small
    Box {
        Column {
            width: parent.width
            Item {
                width: parent.width
                height: words.height + 14
                Icon { x: 14; y: 13; name: panel.draft.placed ? Icons.place : Icons.warning; color: panel.draft.placed ? Colors.brand : Colors.danger }
                Column {
                    id: words
                    readonly property bool isStuck: !panel.draft.placed && panel.draft.problem !== ""
                    x: 46
                    y: 12
                    width: parent.width - x - Space.medium
                    Label { width: parent.width; wrapMode: Text.Wrap; text: Fit.parts(words.isStuck ? panel.draft.problem : panel.draft.place); font: Type.link; color: panel.draft.placed ? Colors.ink : Colors.danger }
                    Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: panel.draft.landmark }
                    Caption { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: panel.draft.charge }
                    Caption { width: parent.width; visible: text !== "" && !words.isStuck; wrapMode: Text.Wrap; text: panel.draft.problem; color: Colors.danger }
                }
            }
            Flow {                           // begins in line with the words
                width: parent.width
                topPadding: panel.draft.placed ? 0 : 6
                bottomPadding: panel.draft.placed ? 0 : 10
                leftPadding: panel.draft.placed ? 34 : 46
                Repeater {
                    model: panel.draft.ways
                    TextButton {
                        required property var modelData
                        required property int index
                        height: Size.target
                        chosen: !panel.draft.placed && index === 0
                        text: modelData.text
                        onClicked: panel.cart.reachDrop(modelData.value)
                    }
                }
            }
        }
        Pressable {
            id: rider
            width: parent.width
            height: 50
            text: panel.draft.rider
            onClicked: panel.cart.pickRider()
            background: Rectangle { color: rider.down || rider.hovered ? Colors.fill : "transparent"; radius: Size.radius }
            Icon { x: 14; anchors.verticalCenter: parent.verticalCenter; name: Icons.delivery; color: Colors.inkSoft }
            Label { x: 46; width: parent.width - x - 40; height: parent.height; text: rider.text; Accessible.ignored: true }
            Icon { anchors { right: parent.right; rightMargin: Space.medium; verticalCenter: parent.verticalCenter } name: Icons.chevronRight; size: 18; color: Colors.quiet }
            FocusRing { shown: rider.visualFocus; inside: true }
        }
    }
    SegmentedTabs {
        visible: panel.draft.pays.length > 1
        plain: true
        options: panel.draft.pays
        selected: panel.draft.pay
        onChanged: pay => panel.cart.pickPay(pay)
    }
    Caption { visible: panel.draft.pays.length === 1; text: panel.draft.pays[0]?.text ?? "" }
}
