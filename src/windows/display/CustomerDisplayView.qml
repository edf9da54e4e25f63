pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What guests see at the counter, from two metres away: the bill as it grows, what to pay and how, thanks and their change.
Rectangle {
    id: view
    required property GuestDisplay shown
    readonly property real scaled: Math.max(0.6, Math.min(2.5, height / 600, width / 800))       // all measures here are those of a window 600 high
    function px(size: real): int { return Math.round(size * scaled) }
    color: WinPalette.card

    component Words: Text {
        property int size: 20
        property bool strong: false
        textFormat: Text.PlainText
        font { family: Type.family; pixelSize: view.px(size); weight: strong ? Font.Bold : Font.Normal }
        color: WinPalette.text
        elide: Text.ElideRight
    }
    component Sum: Text {                    // the figure that matters; a long one gets smaller
        property int size: 84
        textFormat: Text.PlainText
        horizontalAlignment: Text.AlignHCenter
        font { family: Type.titleFamily; pixelSize: view.px(size); weight: Font.DemiBold; letterSpacing: -0.02 * view.px(size) }
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: view.px(28)
        color: WinPalette.text
    }
    component Stage: Item {                  // one of the screens; they fade into each other
        property bool active: false
        anchors.fill: parent
        opacity: active ? 1 : 0
        visible: opacity > 0
        Behavior on opacity { NumberAnimation { duration: Motion.reduced ? 0 : 250 } }
    }

    Stage {
        active: view.shown.stage === GuestDisplay.Idle
        Column {
            anchors.centerIn: parent
            width: parent.width - 2 * view.px(48)
            spacing: view.px(16)
            Icon { anchors.horizontalCenter: parent.horizontalCenter; name: Icons.dish; size: view.px(72); color: WinPalette.accent }
            Sum { width: parent.width; visible: text !== ""; size: 64; text: view.shown.name }
            Words { width: parent.width; horizontalAlignment: Text.AlignHCenter; wrapMode: Text.Wrap; size: 30; text: view.shown.welcome; color: WinPalette.textSecondary }
        }
    }

    Stage {
        id: bill
        readonly property bool pays: view.shown.stage === GuestDisplay.Pay
        active: pays || view.shown.stage === GuestDisplay.Cart
        Words { id: name; x: view.px(28); y: view.px(20); width: side.x - 2 * x; size: 22; strong: true; text: view.shown.name }
        ListView {
            id: lines
            anchors { left: name.left; right: side.left; rightMargin: view.px(28); top: name.bottom; topMargin: view.px(8); bottom: sums.top; bottomMargin: view.px(8) }
            clip: true
            interactive: false
            bottomMargin: height             // it may end with some room, so that it can begin with a whole line
            model: view.shown.lines
            onHeightChanged: reveal()
            Component.onCompleted: reveal()
            function reveal(): void {                // what was added or changed last
                forceLayout()
                positionViewAtBeginning()
                positionViewAtIndex(view.shown.latest, ListView.Contain)
                const first = itemAt(0, contentY)
                if (first && first.y < contentY)     // nobody can scroll there: the list begins with a whole line
                    contentY = first.y + first.height
            }
            Connections {
                target: view.shown
                function onChanged(): void { lines.reveal() }
            }
            delegate: Item {
                id: line
                required property int index
                required property string quantity
                required property string name
                required property string detail
                required property string amount
                readonly property int size: index === view.shown.latest && !bill.pays ? 32 : 24      // the dish that the cashier has just named
                width: lines.width
                height: texts.height + 2 * view.px(8)
                Words { id: count; anchors.verticalCenter: parent.verticalCenter; width: view.px(90); size: line.size; fontSizeMode: Text.HorizontalFit; minimumPixelSize: view.px(18); strong: true; text: line.quantity }
                Column {
                    id: texts
                    anchors { left: count.right; right: price.left; rightMargin: view.px(12); verticalCenter: parent.verticalCenter }
                    Words { width: parent.width; size: line.size; text: line.name; fontSizeMode: Text.HorizontalFit; minimumPixelSize: view.px(18) }
                    Words { width: parent.width; visible: text !== ""; size: 18; text: line.detail; color: WinPalette.textSecondary }
                }
                Words { id: price; anchors { right: parent.right; verticalCenter: parent.verticalCenter } size: line.size; strong: true; text: line.amount }
                Rectangle { width: parent.width; height: Math.max(1, view.px(1)); visible: line.index > 0; color: WinPalette.stroke }
            }
        }
        Column {
            id: sums
            anchors { left: name.left; right: lines.right; bottom: parent.bottom; bottomMargin: view.px(20) }
            Rectangle { width: parent.width; height: view.px(2); visible: view.shown.sums.length > 0; color: WinPalette.strokeStrong }
            Item { width: 1; height: view.px(8) }
            Repeater {
                model: view.shown.sums
                Item {
                    id: sum
                    required property var modelData
                    width: sums.width
                    height: view.px(28)
                    Words { size: 20; text: sum.modelData[0]; color: WinPalette.textSecondary }
                    Words { anchors.right: parent.right; size: 20; text: sum.modelData[1] }
                }
            }
        }
        Rectangle {
            id: side
            readonly property color ink: bill.pays ? "white" : WinPalette.text
            anchors { right: parent.right; top: parent.top; bottom: parent.bottom }
            width: Math.round(0.4 * parent.width)
            color: bill.pays ? "#067a3a" : WinPalette.windowBackground
            Behavior on color { ColorAnimation { duration: Motion.reduced ? 0 : 250 } }
            Column {
                anchors.centerIn: parent
                width: parent.width - 2 * view.px(24)
                Words { width: parent.width; horizontalAlignment: Text.AlignHCenter; size: 26; text: bill.pays || view.shown.tipped !== "" ? "To pay" : "Total"; color: side.ink }
                Sum { width: parent.width; text: view.shown.due; color: side.ink }
                Words { width: parent.width; horizontalAlignment: Text.AlignHCenter; visible: text !== ""; size: 20; text: view.shown.tipped; color: side.ink }
                Words { width: parent.width; horizontalAlignment: Text.AlignHCenter; visible: !bill.pays; size: 20; text: view.shown.items; color: WinPalette.textSecondary }
                Item { width: 1; height: view.px(14); visible: code.visible }
                Rectangle {
                    id: code
                    anchors.horizontalCenter: parent.horizontalCenter
                    width: view.px(272)
                    height: width
                    visible: bill.pays && view.shown.upiLink !== ""
                    radius: view.px(12)
                    color: "white"
                    QrPicture { anchors { fill: parent; margins: view.px(16) } text: view.shown.upiLink; Accessible.role: Accessible.Graphic; Accessible.name: "UPI QR code" }
                }
                Item { width: 1; height: view.px(12); visible: code.visible }
                Words { width: parent.width; horizontalAlignment: Text.AlignHCenter; visible: code.visible; size: 22; strong: true; text: "Scan with any UPI app"; color: side.ink }
                Words { width: parent.width; horizontalAlignment: Text.AlignHCenter; visible: code.visible && text !== ""; elide: Text.ElideMiddle; size: 17; text: view.shown.upiId; color: side.ink }
                Column {
                    width: parent.width
                    visible: bill.pays && view.shown.given !== ""
                    topPadding: view.px(28)
                    Words { width: parent.width; horizontalAlignment: Text.AlignHCenter; size: 26; text: `Given ${view.shown.given}`; color: side.ink }
                    Sum { width: parent.width; visible: view.shown.change !== ""; size: 44; text: `Change ${view.shown.change}`; color: side.ink }
                }
            }
        }
    }

    Stage {
        active: view.shown.stage === GuestDisplay.Done
        Column {
            anchors.centerIn: parent
            width: parent.width - 2 * view.px(48)
            Icon { anchors.horizontalCenter: parent.horizontalCenter; name: Icons.success; filled: true; size: view.px(88); color: WinPalette.accent }
            Sum { width: parent.width; size: 56; text: "Thank you!" }
            Words { width: parent.width; horizontalAlignment: Text.AlignHCenter; size: 28; visible: view.shown.paid; text: `Paid ${view.shown.due}`; color: WinPalette.textSecondary }
            Column {
                width: parent.width
                visible: view.shown.change !== ""
                topPadding: view.px(24)
                Words { width: parent.width; horizontalAlignment: Text.AlignHCenter; size: 26; text: "Your change"; color: WinPalette.textSecondary }
                Sum { width: parent.width; size: 108; text: view.shown.change; color: WinPalette.accent }
            }
            Words { width: parent.width; topPadding: view.px(20); horizontalAlignment: Text.AlignHCenter; visible: text !== ""; size: 22; strong: true; text: view.shown.name }
        }
    }
}
