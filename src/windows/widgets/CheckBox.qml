import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Windows

// The page keeps the value: it gives `value` and listens to changed.
T.CheckBox {
    id: box
    property bool value: false
    signal changed(bool value)
    implicitWidth: Math.ceil(implicitContentWidth) + leftPadding + rightPadding
    implicitHeight: Space.control
    leftPadding: text === "" ? 20 : 28
    font: Type.body
    opacity: enabled ? 1 : 0.4
    checkState: value ? Qt.Checked : Qt.Unchecked
    nextCheckState: () => checkState       // what the page says, until it says otherwise
    onClicked: changed(!value)
    contentItem: Label {
        text: box.text
        font: box.font
    }
    indicator: CheckMark {
        y: (box.height - height) / 2
        checked: box.value
        hovered: box.hovered
        down: box.down
        FocusRing { shown: box.visualFocus }
    }
}
