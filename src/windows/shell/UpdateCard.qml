import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// A newer program can be had. It stays out of the way until somebody has time for it.
Rectangle {
    id: card
    required property ProgramUpdate update
    width: 340
    height: content.height + 2 * Space.large
    radius: 8
    color: WinPalette.layer
    border.color: WinPalette.strokeStrong
    Shadow { radius: 8; blur: 16 }
    Column {
        id: content
        x: Space.large
        y: Space.large
        width: parent.width - 2 * x
        spacing: Space.small
        Label { width: parent.width; wrapMode: Text.Wrap; text: card.update.title; font: Type.strong }
        Label { width: parent.width; wrapMode: Text.Wrap; text: card.update.detail }
        ProgressBar { width: parent.width; visible: card.update.busy; label: "Downloading"; value: card.update.progress; indeterminate: value === 0 }
        Row {
            anchors.right: parent.right
            topPadding: Space.small
            spacing: Space.small
            Button { visible: !card.update.busy; text: "Later"; onClicked: card.update.later() }
            Button { main: true; enabled: !card.update.busy; text: card.update.installLabel; onClicked: card.update.install() }
        }
    }
}
