pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Money at the door. Whatever way is chosen, the sheet keeps its height, so that a second tap meets what the first one did; and the keys
// never scroll. Of money in two parts the cash is typed first; then the code for the rest takes the place of the keys.
Sheet {
    id: sheet
    required property CollectForm form
    readonly property bool splits: form.mode === CollectForm.Split
    property bool isTyped: false             // the cash part
    readonly property bool types: form.mode === CollectForm.Cash || (splits && !isTyped)
    readonly property bool scans: form.upiHelp !== "" && (form.mode === CollectForm.Upi || (splits && isTyped))
    title: form.title
    subtitle: form.detail
    confirmLabel: splits && !isTyped ? "Show the code" : form.action
    canConfirm: form.problem === ""
    onConfirmed: {
        if (!splits || isTyped)
            return form.save()
        isTyped = true
    }
    leading: SegmentedTabs {
        options: sheet.form.modes
        selected: sheet.form.mode
        onChanged: value => {
            sheet.isTyped = false
            sheet.form.mode = value
        }
    }
    pinned: Column {
        width: parent.width
        bottomPadding: Space.small
        spacing: Space.small
        Rectangle {                          // always there, so that no key moves while an amount is typed
            readonly property bool complains: sheet.form.problem !== "" && !(sheet.splits && sheet.form.typed === "")
            width: parent.width
            height: Math.max(48, Type.lineHeight(Type.sheet.pixelSize) + 16, complains ? problem.implicitHeight + 12 : 0)
            radius: Size.radius
            opacity: sheet.types || sheet.splits || complains ? 1 : 0
            color: complains ? Colors.dangerSoft : Colors.brandSoft
            Label { x: 14; height: parent.height; visible: !parent.complains; text: sheet.form.restLabel; color: Colors.brandInk }
            Label {
                anchors { right: parent.right; rightMargin: 14 }
                height: parent.height
                visible: !parent.complains
                text: sheet.form.rest
                font: Type.sheet
                color: Colors.brandInk
            }
            Label {
                id: problem
                x: 14
                visible: parent.complains
                width: parent.width - 28
                height: parent.height
                wrapMode: Text.Wrap
                text: sheet.form.problem
                font: Type.smallStrong
                color: Colors.danger
            }
        }
    }
    Item {
        width: parent.width
        height: Math.max(pad.height, sheet.types ? 0 : other.height)
        AmountPad {
            id: pad
            focus: true
            visible: sheet.types
            label: sheet.splits ? "Cash part" : "Amount received"
            prefix: sheet.form.symbol
            text: sheet.form.typed
            onChanged: text => sheet.form.typed = text
            onSubmitted: if (sheet.canConfirm) sheet.confirmed()
        }
        Column {
            id: other
            width: parent.width
            visible: sheet.form.mode === CollectForm.Other
            spacing: Space.medium
            Label { width: parent.width; wrapMode: Text.Wrap; text: "A card on the portable machine, or another way. Pick where the money goes." }
            OptionBox { options: sheet.form.others; selected: sheet.form.otherTo; onChanged: value => sheet.form.otherTo = value }
        }
        Column {
            id: code
            y: Math.max(0, (pad.height - height) / 2)
            width: parent.width
            visible: sheet.scans
            spacing: Space.small
            Chips {
                width: parent.width
                visible: sheet.form.scanned.length > 1
                options: sheet.form.scanned
                selected: sheet.form.scannedTo
                onChanged: value => sheet.form.scannedTo = value
            }
            Rectangle {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 216
                height: 216
                visible: sheet.form.upiLink !== ""
                radius: Size.radius
                color: "white"
                border.color: Colors.line
                QrPicture { anchors { fill: parent; margins: 8 } text: sheet.form.upiLink; Accessible.role: Accessible.Graphic; Accessible.name: sheet.form.upiHelp }
            }
            EvenText { text: sheet.form.upiHelp }
        }
    }
}
