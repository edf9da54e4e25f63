import QtQuick
import Tillora.Kit
import Tillora.Windows

// The one main action of a card. While it is busy it says what it does.
Button {
    id: button
    required property string label
    property string busyLabel: label
    property bool ready: true            // may be pressed
    property bool busy: false
    width: parent?.width ?? implicitWidth
    implicitHeight: Space.mainAction
    main: true
    enabled: ready && !busy
    soon: busy
    text: busy ? busyLabel : label
    ProgressRing {
        x: Math.round((button.width - button.implicitContentWidth) / 2) - width - Space.small
        anchors.verticalCenter: parent.verticalCenter
        visible: button.busy
        size: 16
        color: WinPalette.onAccent
    }
}
