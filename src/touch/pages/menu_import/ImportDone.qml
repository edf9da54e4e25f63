pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// The dishes are on the menu.
Rectangle {
    id: view
    required property var done               // {title, facts}
    signal finished()
    signal moreWanted()
    color: Colors.surface
    ScrollPane {
        anchors { fill: parent; bottomMargin: foot.height }
        margin: Fit.margin(width, 480, Space.page)
        above: 64
        spacing: Space.medium
        Rectangle {
            anchors.horizontalCenter: parent?.horizontalCenter
            width: 64
            height: 64
            radius: 32
            color: Colors.action
            Icon { anchors.centerIn: parent; name: Icons.check; size: 34; color: "white" }
        }
        EvenText { text: view.done.title; font: Type.page; Accessible.role: Accessible.Heading }
        EvenText { text: "Your menu is ready for billing."; color: Colors.muted }
        Box {
            Repeater {
                model: view.done.facts
                Rectangle {
                    id: fact
                    required property var modelData
                    width: parent?.width ?? 0
                    height: value.height + 28
                    color: modelData.warns ? Colors.warningSoft : "transparent"
                    Label { id: name; x: Space.large; anchors.verticalCenter: parent.verticalCenter; text: fact.modelData.label; color: fact.modelData.warns ? Colors.warning : Colors.ink }
                    Label {
                        id: value
                        anchors { left: name.right; leftMargin: Space.large; right: parent.right; rightMargin: Space.large; verticalCenter: parent.verticalCenter }
                        horizontalAlignment: Text.AlignRight
                        wrapMode: Text.Wrap
                        text: fact.modelData.value
                        font: Type.strong
                        color: name.color
                    }
                }
            }
        }
    }
    ActionBar {
        id: foot
        widest: 480
        least: Space.page
        Column {
            width: parent.width
            spacing: Space.small
            Button { width: parent.width; main: true; text: "Done"; onClicked: view.finished() }
            Button { width: parent.width; quiet: true; text: "Import more"; onClicked: view.moreWanted() }
        }
    }
}
