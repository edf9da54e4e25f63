pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// One step of signing in or setting up: how far it has come, what it asks, and at the foot its main action.
FocusScope {
    id: page
    required property string title
    property int steps: 1
    property int step: 0                     // from 0
    property string stepName
    property bool canGoBack: true
    property string backLabel: "Back"
    property int widest: 440
    readonly property bool coversNavigation: true
    readonly property bool low: Window.height < 500 + 200 * Type.scale
    default property alias content: column.data
    property alias foot: foot.data
    signal helpWanted()
    focus: true
    onStepChanged: if (!Motion.reduced) arrival.restart()

    Rectangle { anchors.fill: parent; color: Colors.surface }
    Column {
        id: head
        x: Fit.margin(page.width, page.widest, Space.page)
        width: page.width - 2 * x
        topPadding: page.low ? 4 : 12
        spacing: page.low ? 4 : 10
        Item {
            width: parent.width
            height: Size.target
            IconButton {
                x: -11
                visible: page.canGoBack
                icon.name: Icons.back
                text: page.backLabel
                onClicked: Routes.goBack()
            }
            Brand { anchors.centerIn: parent }
            IconButton {
                anchors { right: parent.right; rightMargin: -11 }
                icon.name: Icons.help
                text: "Help and support"
                onClicked: page.helpWanted()
            }
        }
        Row {
            id: bar
            width: parent.width
            spacing: 6
            Accessible.role: Accessible.StaticText
            Accessible.name: `Step ${page.step + 1} of ${page.steps}` + (page.stepName !== "" ? `: ${page.stepName}` : "")
            Repeater {
                model: page.steps
                Rectangle {
                    required property int index
                    width: (bar.width - (page.steps - 1) * bar.spacing) / page.steps
                    height: 4
                    radius: 2
                    color: index <= page.step ? Colors.focus : Colors.line
                    Behavior on color { ColorAnimation { duration: Motion.reduced ? 0 : 260; easing.type: Easing.OutCubic } }
                }
            }
        }
    }
    ScrollPane {
        id: pane
        anchors { top: head.bottom; bottom: foot.top }
        width: parent.width
        margin: head.x
        above: page.low ? 14 : 28
        below: Space.medium
        Column {
            id: column
            width: parent.width
            spacing: Space.medium
            Label {
                width: parent.width
                wrapMode: Text.Wrap
                text: page.title
                font { family: Type.family; pixelSize: page.low ? Math.round(26 * Math.min(Type.scale, 1.1)) : 32 * Type.scale; weight: Font.Bold; letterSpacing: -0.8 }
                lineHeight: Math.ceil(font.pixelSize * 1.12)
                Accessible.role: Accessible.Heading
            }
        }
    }
    Column {
        id: foot
        x: head.x
        anchors.bottom: parent.bottom
        width: head.width
        bottomPadding: Space.large
        spacing: page.low ? Space.small : Space.medium
    }
    ParallelAnimation {
        id: arrival
        NumberAnimation { target: column; property: "opacity"; from: 0; to: 1; duration: 260 }
        NumberAnimation { target: column; property: "x"; from: column.width * 0.06; to: 0; duration: 260; easing.type: Easing.OutCubic }
    }
}
