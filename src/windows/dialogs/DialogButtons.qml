import QtQuick
import Tillora.Kit
import Tillora.Windows

// Cancel and the main action at the foot of a dialog.
Item {
    id: foot
    property string confirmLabel
    property string confirmKey
    property string cancelLabel
    property string removeLabel          // at the left
    property bool danger: false
    property bool canConfirm: true
    signal confirmed()
    signal cancelled()
    signal removed()
    function stay(): void { cancel.forceActiveFocus(Qt.TabFocusReason) }      // Enter presses it then
    implicitHeight: visible ? buttons.height + Space.page : 0
    visible: confirmLabel !== "" || cancelLabel !== ""
    Button {
        x: Space.page - leftPadding      // its text stands below the fields
        visible: text !== ""
        quiet: true
        danger: true
        text: foot.removeLabel
        onClicked: foot.removed()
    }
    Row {
        id: buttons
        anchors { right: parent.right; rightMargin: Space.page }
        spacing: Space.small
        Button {
            id: cancel
            width: Math.max(88, implicitWidth)
            visible: text !== ""
            text: foot.cancelLabel
            onClicked: foot.cancelled()
        }
        Button {
            width: Math.max(88, implicitWidth)
            visible: text !== ""
            main: true
            danger: foot.danger
            enabled: foot.canConfirm
            text: foot.confirmLabel
            key: foot.confirmKey
            onClicked: foot.confirmed()
            Keys.onReturnPressed: event => confirm(event)
            Keys.onEnterPressed: event => confirm(event)
            function confirm(event: KeyEvent): void {        // after a click that was refused
                if (!visualFocus && !event.isAutoRepeat)
                    foot.confirmed()
            }
        }
    }
}
