pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// Which orders go along, and in which order they are dropped.
Sheet {
    id: sheet
    required property var stops              // RiderController's
    signal answered(var deliveryIds)
    property var ticked: stops.filter(stop => stop.ticked).map(stop => stop.deliveryId)
    readonly property int entryHeight: Math.max(72, Type.lineHeight(Type.strong.pixelSize) + Type.lineHeight(Type.caption.pixelSize) + 28)
    title: "Start a trip"
    subtitle: "Nearest first from the restaurant. Drag to change the order."
    confirmLabel: `Start trip with ${ticked.length}`
    canConfirm: ticked.length > 0
    onConfirmed: answered(Array.from({length: order.count}, (_, at) => order.get(at).deliveryId).filter(id => ticked.includes(id)))
    ListModel { id: order }
    Component.onCompleted: for (const stop of stops) order.append({deliveryId: stop.deliveryId, name: stop.text, detail: stop.detail})
    function move(from: int, to: int): void {
        if (to >= 0 && to < order.count && to !== from)
            order.move(from, to, 1)
    }
    Rectangle {
        width: parent?.width ?? 0
        height: order.count * sheet.entryHeight + 2
        radius: Size.radius
        color: Colors.raised
        border.color: Colors.line
        ListView {
            id: list
            anchors { fill: parent; margins: 1 }
            interactive: false               // the sheet scrolls
            model: order
            move: Transition { NumberAnimation { property: "y"; duration: Motion.reduced ? 0 : 160; easing.type: Easing.OutCubic } }
            moveDisplaced: move
            delegate: Pressable {
                id: stop
                required property string deliveryId
                required property string name
                required property string detail
                required property int index
                readonly property bool on: sheet.ticked.includes(deliveryId)
                width: list.width
                height: sheet.entryHeight
                text: name
                Accessible.role: Accessible.CheckBox
                Accessible.checked: on
                onClicked: sheet.ticked = on ? sheet.ticked.filter(id => id !== deliveryId) : [...sheet.ticked, deliveryId]
                Divider { visible: stop.index > 0; color: Colors.line }
                TickMark { id: mark; x: Space.large; anchors.verticalCenter: parent.verticalCenter; ticked: stop.on }
                Column {
                    anchors { left: mark.right; leftMargin: 14; right: grip.left; verticalCenter: parent.verticalCenter }
                    Label { width: parent.width; text: stop.name; font: Type.strong; Accessible.ignored: true }
                    Caption { width: parent.width; text: stop.detail; color: Colors.inkSoft }
                }
                IconButton {
                    id: grip
                    anchors { right: parent.right; rightMargin: 4; verticalCenter: parent.verticalCenter }
                    icon.name: Icons.drag
                    ink: Colors.muted
                    text: `Move ${stop.name}`
                    Keys.onUpPressed: sheet.move(stop.index, stop.index - 1)
                    Keys.onDownPressed: sheet.move(stop.index, stop.index + 1)
                    MouseArea {
                        anchors.fill: parent
                        preventStealing: true            // the sheet doesn't scroll then
                        onPositionChanged: mouse => sheet.move(stop.index, Math.floor(mapToItem(list, mouse.x, mouse.y).y / sheet.entryHeight))
                    }
                }
                FocusRing { shown: stop.visualFocus; inside: true }
            }
        }
    }
}
