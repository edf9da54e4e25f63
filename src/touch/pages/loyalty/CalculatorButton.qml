import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Touch

// Opens the points calculator. On each device it says once what that is for.
IconButton {
    id: button
    required property LoyaltySettingsController controller
    icon.name: Icons.calculator
    icon.width: 20
    text: "Points calculator"
    onClicked: hint.close()
    Component.onCompleted: controller.offerHint()
    Connections {
        target: button.controller
        function onHintWanted(): void { soon.start() }
    }
    Timer { id: soon; interval: 500; onTriggered: hint.open() }
    Timer { running: hint.opened; interval: 7000; onTriggered: hint.close() }
    SequentialAnimation {
        running: hint.opened && !Motion.reduced
        loops: Animation.Infinite
        NumberAnimation { target: button; property: "scale"; from: 1; to: 1.12; duration: 300 }
        NumberAnimation { target: button; property: "scale"; from: 1.12; to: 1; duration: 300 }
        onStopped: button.scale = 1
    }
    T.Popup {
        id: hint
        x: button.width - width
        y: button.height + 6
        width: 264
        height: words.height + 28
        closePolicy: T.Popup.NoAutoClose
        background: Rectangle { radius: Size.radius; color: Colors.band }
        Column {
            id: words
            x: 14
            y: 14
            width: hint.width - 2 * x
            spacing: 2
            Label { text: "Points calculator"; font: Type.smallStrong; color: "white" }
            Label { width: parent.width; wrapMode: Text.Wrap; text: "See what a bill earns and how many points it can use."; font: Type.small; color: "white" }
        }
        TapHandler { onTapped: hint.close() }
    }
}
