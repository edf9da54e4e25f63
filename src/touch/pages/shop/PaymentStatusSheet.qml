pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Whether a payment came through. It keeps its height from one state to the next, and its buttons their place.
Sheet {
    id: sheet
    required property PaymentStatusForm form
    readonly property bool counts: form.phase === PaymentStatusForm.Confirming || form.phase === PaymentStatusForm.Waiting
    readonly property bool paid: form.phase === PaymentStatusForm.Success
    closePolicy: T.Popup.NoAutoClose

    function leave(): void { form.leave() }

    Column {
        width: parent.width
        Item {
            width: parent.width
            height: 112
            WaitArc {
                anchors.centerIn: parent
                width: 96
                height: 96
                visible: sheet.counts
                part: sheet.form.part
                color: sheet.form.phase === PaymentStatusForm.Waiting ? Colors.amber : Colors.brand
                track: Colors.line
                Label { anchors.centerIn: parent; text: sheet.form.clock; font: Type.sheet; Accessible.ignored: true }
            }
            Rectangle {
                anchors.centerIn: parent
                width: 80
                height: 80
                radius: 40
                visible: !sheet.counts
                color: sheet.paid ? Colors.action : sheet.form.phase === PaymentStatusForm.Failed ? Colors.alarm : Colors.muted
                Icon { anchors.centerIn: parent; name: sheet.paid ? Icons.check : Icons.close; size: 42; color: "white" }
            }
        }
        Label { width: parent.width; topPadding: Space.medium; horizontalAlignment: Text.AlignHCenter; text: sheet.form.title; font: Type.sheet; Accessible.role: Accessible.Heading }
        Item {
            width: parent.width
            height: Math.max(5 * Type.lineHeight(Type.text.pixelSize), words.height + 14)
            EvenText { id: words; y: 6; text: sheet.form.text; color: Colors.inkSoft }
        }
        Rectangle {
            width: parent.width
            height: facts.height + 20
            radius: Size.radius
            color: Colors.fill
            Column {
                id: facts
                x: 14
                y: 10
                width: parent.width - 28
                component Line: Item {
                    property string name
                    property string value
                    width: parent?.width ?? 0
                    height: Math.max(26, Type.lineHeight(Type.small.pixelSize) + 6)
                    Label { height: parent.height; text: parent.name; font: Type.small; color: Colors.muted }
                    Label { anchors.right: parent.right; height: parent.height; text: parent.value; font: Type.smallStrong }
                }
                Line { name: "Order"; value: "Shop order" }
                Line { name: sheet.paid ? "Paid" : "Amount"; value: sheet.form.amount }
                Line { name: sheet.form.number === "" ? "" : "Order no."; value: sheet.form.number }
            }
        }
        Caption { width: parent.width; height: 36; horizontalAlignment: Text.AlignHCenter; text: sheet.form.wait }
    }
    pinned: Column {
        width: parent.width
        Button { width: parent.width; main: true; opacity: text === "" ? 0 : 1; enabled: text !== "" && !sheet.form.checking; text: sheet.form.action; onClicked: sheet.form.act() }
        Button { width: parent.width; quiet: true; opacity: text === "" ? 0 : 1; enabled: text !== ""; text: sheet.form.other; onClicked: sheet.form.leave() }
    }
}
