pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Touch

// An order of the kitchen as a slip of paper on the board. A tap opens what stands behind it, a long press tells all about it.
T.AbstractButton {
    id: paper
    required property var slip               // see SlipRow
    required property color board            // that it hangs on
    property bool saysCooking: false
    signal done()
    readonly property bool ready: slip.ready ?? false
    readonly property color ground: ready ? Colors.brandSoft : Theme.dark ? Colors.raised : "#fffdf8"
    readonly property color bandInk: slip.late ? Colors.warning : badge.ink
    readonly property font large: Type.make(26, Font.Bold, -0.6)
    readonly property font little: Qt.font({family: Type.family, pixelSize: Type.dock.pixelSize, weight: Font.Bold, letterSpacing: 0.5, capitalization: Font.AllUppercase})
    implicitWidth: Math.round(172 * Type.scale)
    // The same for all, whatever is on them.
    implicitHeight: 89 + Type.lineHeight(large.pixelSize) + 3 * Type.lineHeight(Type.tag.pixelSize) + 2 * Type.lineHeight(Type.caption.pixelSize)
    text: slip.name ?? ""
    scale: down ? 0.97 : 1
    Behavior on scale { PressMotion { down: paper.down } }
    background: Rectangle { radius: Size.radius; color: paper.ground }
    component Notch: Rectangle {
        y: paper.height - 53
        width: 14
        height: 14
        radius: 7
        color: paper.board
    }
    OrderBadge { id: badge; visible: false; type: paper.slip.type ?? 0; brand: paper.slip.brand ?? "" }
    Rectangle {                              // what kind of order it is
        id: band
        width: parent.width
        height: 30
        radius: Size.radius
        color: Qt.tint(paper.ground, badge.tint)
        clip: true
        property real turned: paper.saysCooking && !paper.ready ? 1 : 0
        Behavior on turned { NumberAnimation { duration: Motion.reduced ? 0 : 380; easing.type: Easing.OutCubic } }
        Rectangle { y: 15; width: parent.width; height: 15; color: parent.color }
        Item {
            y: -band.turned * height
            width: parent.width
            height: parent.height
            opacity: 1 - band.turned
            Icon {
                id: kind
                x: 12
                anchors.verticalCenter: parent.verticalCenter
                name: badge.look.icon
                size: 13
                color: badge.ink
            }
            Label {
                anchors { left: kind.right; leftMargin: 6; right: late.left; verticalCenter: parent.verticalCenter }
                text: paper.slip.kind ?? ""
                font: paper.little
                color: badge.ink
            }
            Icon {
                id: late
                anchors { right: since.left; rightMargin: 4; verticalCenter: parent.verticalCenter }
                width: visible ? 13 : 0
                visible: paper.slip.late ?? false
                name: Icons.late
                size: 13
                color: paper.bandInk
            }
            Label {
                id: since
                anchors { right: parent.right; rightMargin: 12; verticalCenter: parent.verticalCenter }
                text: paper.slip.elapsed ?? ""
                font: paper.little
                color: paper.bandInk
            }
        }
        Row {
            x: 12
            y: (1 - band.turned) * height
            height: parent.height
            visible: band.turned > 0
            opacity: band.turned
            spacing: 6
            Icon {
                anchors.verticalCenter: parent.verticalCenter
                name: Icons.cooking
                size: 13
                color: paper.bandInk
                SequentialAnimation on scale {
                    running: band.turned === 1 && paper.visible && !Motion.reduced
                    loops: Animation.Infinite
                    NumberAnimation { from: 0.85; to: 1.15; duration: 500; easing.type: Easing.InOutSine }
                    NumberAnimation { from: 1.15; to: 0.85; duration: 500; easing.type: Easing.InOutSine }
                }
            }
            Label {
                anchors.verticalCenter: parent.verticalCenter
                text: "Cooking…"
                font: paper.little
                color: paper.bandInk
                Accessible.ignored: true
            }
        }
    }
    Column {
        id: words
        x: 12
        y: 35
        width: parent.width - 24
        Label {
            width: parent.width
            fontSizeMode: Text.HorizontalFit
            minimumPixelSize: 16
            text: paper.slip.title ?? ""
            font: paper.large
            Accessible.ignored: true
        }
        Row {
            visible: paper.ready || state.text !== ""
            spacing: 4
            Icon { anchors.verticalCenter: parent.verticalCenter; visible: paper.ready; name: Icons.check; size: 13; color: Colors.brandInk }
            Label {
                id: state
                width: Math.min(implicitWidth, words.width - (paper.ready ? 17 : 0))
                wrapMode: Text.Wrap
                maximumLineCount: 2
                readonly property string detail: paper.slip.detail ?? ""
                text: !paper.ready ? Fit.parts(detail) : detail === "" ? "Ready" : `${Fit.parts("Ready · " + detail)}\u009c${Fit.parts(detail)}`   // its token is never cut
                font: paper.ready ? Type.tag : Qt.font({family: Type.family, pixelSize: Type.tag.pixelSize})
                color: paper.ready ? Colors.brandInk : Colors.muted
                Accessible.ignored: true
            }
        }
        Item { width: 1; height: 3 }
        Repeater {
            model: paper.slip.lines ?? []
            Label {
                required property string modelData
                width: words.width
                text: modelData
                font { family: Type.family; pixelSize: Type.caption.pixelSize; weight: Font.Medium }
                color: Colors.inkSoft
                Accessible.ignored: true
            }
        }
        Label { visible: text !== ""; text: paper.slip.more ?? ""; font: Type.tag; color: Colors.muted; Accessible.ignored: true }
    }
    Row {                                    // where it is torn off
        x: 12
        y: parent.height - 47
        width: parent.width - 24
        spacing: 4
        clip: true
        Repeater {
            model: Math.ceil(parent.width / 9)
            Rectangle {
                width: 5
                height: 1.5
                color: paper.ready ? Qt.alpha(Colors.brandInk, 0.25) : Colors.line
            }
        }
    }
    Notch { x: -7 }
    Notch { x: paper.width - 7 }
    Label {
        anchors { left: parent.left; leftMargin: 12; right: button.left; rightMargin: 4; bottom: parent.bottom }
        height: 46
        fontSizeMode: Text.HorizontalFit
        minimumPixelSize: 11
        text: paper.slip.amount ?? ""
        font: Type.captionStrong
        Accessible.ignored: true
    }
    T.Button {                               // higher than it looks
        id: button
        anchors { right: parent.right; rightMargin: 7; bottom: parent.bottom; bottomMargin: 1 }
        width: face.implicitWidth + 22
        height: Size.target
        visible: text !== ""
        enabled: !(paper.slip.busy ?? false)
        text: paper.slip.done ?? ""
        Accessible.name: `${text}, ${paper.slip.title}`
        onClicked: paper.done()
        background: Rectangle {
            y: 6
            width: button.width
            height: 32
            radius: Size.radius
            color: paper.ready ? Colors.action : Colors.brandSoft
            opacity: button.down || !button.enabled ? 0.7 : 1
        }
        Label {
            id: face
            anchors.centerIn: parent
            text: button.text
            font: Type.captionStrong
            color: paper.ready ? "white" : Colors.brandInk
            Accessible.ignored: true
        }
        FocusRing { shown: button.visualFocus; inside: true }
    }
    FocusRing { shown: paper.visualFocus }
}
