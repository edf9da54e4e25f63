pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One ticket of the kitchen: its dishes at this step in large type, and a slide that moves them on.
Rectangle {
    id: card
    required property var ticket             // {…TicketHead, note, dishes, others}
    required property int stage
    required property KitchenController board
    required property var picks              // ids of the lines that the slide moves; none: all
    readonly property var targets: Array.from(ticket.dishes).filter(dish => picks.length === 0 || picks.includes(dish.lineId))
    readonly property string what: targets.length === 1 ? targets[0].name : picks.length > 0 ? `${targets.length} picked` : `all ${targets.length}`
    readonly property var gone: ({lineId: "", qty: "", name: "", stage: 0})      // what a line shows while it goes
    property bool listed: false              // from edge to edge of a phone
    // What the slide does, in the colours of the next step.
    readonly property string stepIcon: [Icons.cooking, Icons.ready, Icons.check, Icons.undo][stage]
    readonly property color ink: stage === StagePill.New ? Colors.warning : stage === StagePill.Served ? Colors.muted : Colors.brandInk
    readonly property color tint: stage === StagePill.New ? Colors.warningSoft : stage === StagePill.Served ? Colors.fill : Colors.brandSoft
    readonly property color knob: stage === StagePill.New ? Colors.amber : stage === StagePill.Cooking ? Colors.action : Colors.focus
    readonly property color waited: ticket.tone === Tint.Danger ? Colors.alarm : ticket.tone === Tint.Warning ? Colors.amber : Colors.line
    signal picked(var lineIds)
    function toggle(lineId: string): void { picked(picks.includes(lineId) ? picks.filter(id => id !== lineId) : [...picks, lineId]) }
    implicitHeight: all.height
    // Late ones show from across the kitchen: their upper edge is what the card lies on.
    radius: listed ? 0 : 8
    color: stage === StagePill.Ready ? Colors.focus : stage === StagePill.Served ? Colors.line : waited
    Rectangle {
        y: 4
        width: parent.width
        height: parent.height - 4
        radius: card.listed ? 0 : 7
        color: Colors.raised
        border.width: card.listed ? 0 : 1
        border.color: Colors.line
    }
    Divider { visible: card.listed; anchors.bottom: parent.bottom; color: Colors.line }
    Column {
        id: all
        width: parent.width
        topPadding: 4
        bottomPadding: Space.medium
        TicketHead {
            ticket: card.ticket
            stage: card.stage
            board: card.board
        }
        Divider {}
        Label {
            x: Space.large
            width: parent.width - 2 * x
            visible: text !== ""
            topPadding: 10
            wrapMode: Text.Wrap
            text: card.ticket.late ?? ""
            font: Type.smallStrong
            color: Colors.danger
        }
        Rectangle {
            width: parent.width
            height: note.height + 20
            visible: note.text !== ""
            color: Colors.warningSoft
            Icon { x: Space.large + 2; y: 11; name: Icons.note; size: 17; color: Colors.warning }
            Label {
                id: note
                x: 48
                y: 10
                width: parent.width - x - Space.large
                wrapMode: Text.Wrap
                text: card.ticket.note ?? ""
                font: Type.smallStrong
                color: Colors.warning
            }
        }
        Repeater {
            model: card.ticket.dishes.length     // they stay when the ticket only gets older
            TicketLine {
                required property int index
                line: card.ticket.dishes[index] ?? card.gone
                enabled: !line.gone
                picked: card.picks.includes(line.lineId)
                onClicked: card.toggle(line.lineId)
                onPressAndHold: card.board.pickStage(card.ticket.ticketId, line.lineId)
                served: card.stage === StagePill.Served
                ink: card.ink
                tint: card.tint
            }
        }
        Label {
            x: Space.large
            visible: others.count > 0
            topPadding: 6
            text: "ALSO ON THIS KOT"
            font { family: Type.family; pixelSize: Type.dock.pixelSize; weight: Font.Bold; letterSpacing: 0.6 }
            color: Colors.muted
        }
        Repeater {
            id: others
            model: card.ticket.others.length
            Item {
                id: other
                required property int index
                readonly property var line: card.ticket.others[index] ?? card.gone
                width: all.width
                height: Math.max(36, pill.height + 8)
                Label {
                    x: Space.large
                    width: pill.x - x - 8
                    height: parent.height
                    text: `${other.line.qty} × ${other.line.name}`
                    font: Type.small
                    color: Colors.muted
                }
                StagePill {
                    id: pill
                    anchors { right: parent.right; rightMargin: Space.large; verticalCenter: parent.verticalCenter }
                    stage: other.line.stage
                }
                TapHandler { enabled: !other.line.gone; onTapped: card.board.pickStage(card.ticket.ticketId, other.line.lineId) }
            }
        }
        Item { width: 1; height: 8 }
        SlideButton {
            visible: card.ticket.all !== ""
            x: Space.medium
            width: parent.width - 2 * x
            height: card.listed ? 52 : 48
            color: card.tint
            text: [`Slide to cook ${card.what}`, `Slide: ${card.what} ready`, `Slide to serve ${card.what}`, `Slide: ${card.what} back to ready`][card.stage]
            iconName: card.stepIcon
            ink: card.ink
            knobColor: card.knob
            onSubmitted: {
                const lineIds = card.targets.map(dish => dish.lineId)
                card.picked([])
                if (lineIds.length > 0)      // else somebody else has moved those that were picked
                    card.board.advance(card.ticket.ticketId, card.stage, lineIds)
            }
        }
    }
}
