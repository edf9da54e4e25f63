import QtQuick
import Tillora.Kit
import Tillora.Windows

// One item of an order or bill: how much, at what price, what that makes. Tab and Enter go on to the next number.
Item {
    id: row
    required property string name
    required property string have        // "Have 2.4 kg"
    required property bool low
    required property string quantity
    required property string unit
    required property string price
    required property string amount
    property string symbol
    signal counted(string text)
    signal priced(string text)
    signal removed()
    width: parent?.width ?? 0
    implicitHeight: 56
    function begin(): void { count.forceActiveFocus(Qt.TabFocusReason) }
    function startsHere(): void { count.focus = true }       // once the page has the keyboard
    Column {
        anchors { left: parent.left; leftMargin: Space.medium; right: count.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
        Label { width: parent.width; text: row.name; font: Type.strong }
        Caption { width: parent.width; visible: text !== ""; text: row.low ? `${row.have} · low` : row.have; color: row.low ? WinPalette.warningInk : WinPalette.textSecondary }
    }
    AmountStepper {
        id: count
        anchors { right: cost.left; rightMargin: Space.small; verticalCenter: parent.verticalCenter }
        label: row.name
        text: row.quantity
        suffix: row.unit
        step: row.unit === "g" || row.unit === "ml" ? 100 : 1
        onChanged: text => row.counted(text)
        onAccepted: cost.forceActiveFocus(Qt.TabFocusReason)
    }
    AmountField {
        id: cost
        anchors { right: sum.left; verticalCenter: parent.verticalCenter }
        width: 128
        label: `Price of ${row.name}`
        horizontalAlignment: TextInput.AlignRight
        placeholderText: "Price"
        prefix: row.symbol
        suffix: `/${row.unit}`
        text: row.price
        onChanged: text => row.priced(text)
        onAccepted: nextItemInFocusChain(true).forceActiveFocus(Qt.TabFocusReason)
    }
    WinAmount { id: sum; anchors { right: bin.left; verticalCenter: parent.verticalCenter } width: 84; text: row.amount }
    IconButton {
        id: bin
        anchors { right: parent.right; rightMargin: Space.tiny; verticalCenter: parent.verticalCenter }
        focusPolicy: Qt.ClickFocus
        icon.name: Icons.close
        icon.width: 12
        color: WinPalette.textSecondary
        text: `Remove ${row.name}`
        onClicked: row.removed()
    }
    Keys.onPressed: event => {
        event.accepted = event.key === Qt.Key_Delete && (event.modifiers & Qt.ControlModifier) !== 0
        if (event.accepted)
            row.removed()
    }
    Divider { anchors.bottom: parent.bottom; width: parent.width }
}
