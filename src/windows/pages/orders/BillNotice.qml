import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What happened to a bill after it was saved.
Rectangle {
    id: notice
    required property string icon
    required property int tone
    required property string title
    property string detail
    property string reason
    property string action
    readonly property color ink: tone === Tint.Danger ? WinPalette.dangerInk : WinPalette.text
    signal acted()
    width: parent?.width ?? 0
    implicitHeight: texts.height + 20
    radius: 6
    color: WinPalette.toneFill[tone]
    Icon {
        x: 12
        y: 12
        name: notice.icon
        color: WinPalette.toneInk[notice.tone]
    }
    Column {
        id: texts
        x: 38
        y: 10
        width: parent.width - x - 12 - (link.visible ? link.width + 12 : 0)
        Label {
            width: parent.width
            text: notice.title
            font: Type.strong
            color: notice.ink
        }
        Caption {
            width: parent.width
            visible: text !== ""
            wrapMode: Text.Wrap
            text: notice.detail
            color: notice.tone === Tint.Danger ? notice.ink : WinPalette.textSecondary
        }
        Label {
            width: parent.width
            topPadding: 6
            visible: text !== ""
            wrapMode: Text.Wrap
            text: notice.reason
            color: notice.ink
        }
    }
    LinkButton {
        id: link
        anchors { right: parent.right; rightMargin: 12; verticalCenter: parent.verticalCenter }
        visible: text !== ""
        text: notice.action
        onClicked: notice.acted()
    }
}
