pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Layouts
import Tillora.Kit
import Tillora.Windows

// What the guest hands over, and the change.
Column {
    id: cash
    required property PaymentForm form
    readonly property alias field: received
    signal submitted()
    spacing: 10
    Column {
        width: parent.width
        spacing: Space.tiny
        Label {
            text: "Cash received"
            Accessible.ignored: true
        }
        RowLayout {
            width: parent.width
            AmountField {
                id: received
                Layout.fillWidth: true
                implicitHeight: Space.mainAction
                label: "Cash received"
                placeholderText: label
                prefix: cash.form.symbol
                font: Type.title
                text: cash.form.cash
                onChanged: text => cash.form.cash = text
                onAccepted: cash.submitted()
            }
            Button {
                Layout.preferredHeight: Space.mainAction
                enabled: received.text !== ""
                text: "Clear"
                onClicked: cash.take("")
            }
        }
    }
    Flow {
        width: parent.width
        spacing: 6
        Repeater {
            model: cash.form.cashNotes
            Chip {
                required property var modelData
                text: modelData.label
                chosen: modelData.amount === cash.form.received
                onClicked: cash.take(modelData.text)
            }
        }
    }
    Grid {
        id: keypad
        readonly property real keyWidth: (width - 2 * spacing) / 3
        width: parent.width
        columns: 3
        spacing: 6
        Repeater {
            model: ["1", "2", "3", "4", "5", "6", "7", "8", "9", "00", "0", ""]
            Button {
                required property string modelData
                width: keypad.keyWidth
                height: width / 2.6
                focusPolicy: Qt.NoFocus
                text: modelData
                icon.name: modelData === "" ? Icons.backspace : ""
                font: Type.title
                Accessible.name: modelData || "Delete"
                onClicked: received.press(modelData)
            }
        }
    }
    Caption {
        width: parent.width
        height: change.height
        visible: !change.visible
        wrapMode: Text.Wrap
        text: "Enter the cash received, or tap Exact, to save."
    }
    Rectangle {
        id: change
        readonly property color ink: cash.form.isShort ? WinPalette.dangerInk : WinPalette.successInk
        width: parent.width
        height: 56
        radius: 6
        visible: cash.form.change !== ""
        color: cash.form.isShort ? WinPalette.dangerFill : WinPalette.successFill
        Label {
            anchors { left: parent.left; leftMargin: Space.medium; right: amount.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
            text: cash.form.isShort ? "Short by" : "Change to return"
            color: change.ink
        }
        Label {
            id: amount
            anchors { right: parent.right; rightMargin: Space.medium; verticalCenter: parent.verticalCenter }
            text: cash.form.change
            font: Type.figure
            color: change.ink
        }
    }

    function take(text: string): void {
        form.cash = text
        received.forceActiveFocus()
        received.selectAll()             // another amount is typed anew
    }
}
