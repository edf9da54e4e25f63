import QtQuick
import Tillora.Kit
import Tillora.Windows

// What the bill comes to, and its two main actions.
Item {
    id: foot
    required property CounterController controller
    readonly property var bar: controller.cart.bar
    readonly property real room: width - 2 * Space.large
    property bool isSlow: false          // most bills are saved before one could see it
    implicitHeight: 116
    Divider { width: parent.width }
    Label {
        x: Space.large
        anchors.verticalCenter: total.verticalCenter
        text: foot.bar.count
        color: WinPalette.textSecondary
    }
    Label {
        id: total
        anchors { right: parent.right; rightMargin: Space.large }
        y: Space.medium
        text: foot.bar.total
        font: Type.figure
    }
    Button {
        id: secondary
        x: Space.large
        y: 56
        width: visible ? Math.max(Math.round((foot.room - Space.small) * 10 / 24), implicitWidth) : 0
        height: Space.mainAction
        visible: foot.bar.secondary !== ""
        enabled: foot.bar.enabled
        icon.name: foot.bar.secondaryIcon
        text: foot.bar.secondary
        key: foot.bar.secondaryKey
        onClicked: foot.controller.doSecondary()
    }
    Button {
        id: save
        anchors { right: parent.right; rightMargin: Space.large }
        y: 56
        width: foot.room - (secondary.visible ? secondary.width + Space.small : 0)
        height: Space.mainAction
        main: true
        enabled: foot.bar.enabled
        soon: foot.bar.busy
        icon.name: foot.isSlow ? "" : foot.bar.saveIcon
        text: foot.isSlow ? "" : foot.bar.save
        key: foot.isSlow ? "" : "Enter"
        Accessible.name: foot.bar.save
        onClicked: foot.controller.save()
        ProgressRing {
            anchors.centerIn: parent
            visible: foot.isSlow
            size: 18
            color: WinPalette.onAccent
        }
    }
    Timer {
        interval: 200
        running: foot.bar.busy
        onRunningChanged: foot.isSlow = false
        onTriggered: foot.isSlow = foot.bar.busy
    }
}
