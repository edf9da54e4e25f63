import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Who is billing on this till, or what has to be started before anybody can.
Pressable {
    id: chip
    required property BillingGate gate
    readonly property color ink: gate.waits ? Colors.amber : "#a9c4b4"
    width: text === "" ? 0 : Math.min(140, Math.ceil(measure.advanceWidth) + 34)
    height: Size.target
    visible: text !== ""
    text: gate.label
    onClicked: gate.open()
    Icon {
        x: 4
        anchors.verticalCenter: parent.verticalCenter
        name: chip.gate.onShift ? Icons.customer : Icons.clock
        size: 18
        color: chip.ink
    }
    Label {
        x: 28
        width: parent.width - x - 4
        height: parent.height
        text: chip.text
        font: Type.smallStrong
        color: chip.ink
        Accessible.ignored: true
    }
    TextMetrics { id: measure; font: Type.smallStrong; text: chip.text }
    FocusRing { shown: chip.visualFocus; border.color: "white" }
}
