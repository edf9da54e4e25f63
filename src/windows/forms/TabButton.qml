import QtQuick
import Tillora.Windows

// One tab of a strip; the chosen one has a bar below its name.
ChoiceButton {
    id: tab
    property int bar: 16                 // its width
    implicitWidth: Math.ceil(widest.advanceWidth) + 24
    implicitHeight: 40
    Accessible.role: Accessible.PageTab
    Accessible.selected: chosen
    contentItem: Label {
        horizontalAlignment: Text.AlignHCenter
        text: tab.text
        font: tab.chosen ? Type.strong : Type.body
        color: tab.chosen ? WinPalette.text : WinPalette.textSecondary
        Accessible.ignored: true
    }
    background: HoverFill {
        hovered: tab.hovered && !tab.chosen
        selected: tab.down
    }
    Rectangle {
        anchors { horizontalCenter: parent.horizontalCenter; bottom: parent.bottom; bottomMargin: 3 }
        width: tab.bar
        height: 3
        radius: 2
        visible: tab.chosen
        color: WinPalette.accent
    }
    FocusRing { shown: tab.visualFocus; inside: true }
    TextMetrics {
        id: widest                       // the same when chosen
        text: tab.text
        font: Type.strong
    }
}
