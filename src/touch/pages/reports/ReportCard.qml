pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// A part of a report: bars over time, or rows with what each comes to.
Card {
    id: card
    required property var part           // {title, action, intro, bars, best, rows, sum, after, note, button}
    readonly property var bars: part.bars ?? []
    readonly property real highest: Math.max(1, ...bars.map(bar => bar.value))
    readonly property var rows: part.rows ?? []
    property int told: -1                // the bar that somebody has tapped
    signal rowActed(string id)
    signal rowOpened(string id)
    signal buttonPressed()
    title: part.title
    action: part.action ?? ""
    Caption {
        width: parent.width
        visible: text !== ""
        wrapMode: Text.Wrap
        bottomPadding: 6
        text: card.part.intro ?? ""
    }
    Bars {
        visible: card.bars.length > 0
        gap: card.bars.length > 14 ? 2 : 4
        bars: card.bars.map((bar, index) => ({
            share: bar.value / card.highest,
            text: card.part.initials ? bar.label.slice(0, 1) : bar.label,
            tone: bar.value <= 0 ? Bars.Empty : card.part.best === undefined || card.part.best === index ? Bars.Strong : Bars.Light}))
        TapHandler {
            gesturePolicy: TapHandler.ReleaseWithinBounds
            onTapped: point => card.told = Math.min(card.bars.length - 1, Math.floor(point.position.x / parent.width * card.bars.length))
        }
    }
    Caption {
        width: parent.width
        visible: text !== "" && card.bars.length > 0
        wrapMode: Text.Wrap
        topPadding: Space.small
        text: card.bars[card.told]?.tip ?? card.part.note ?? ""
    }
    Repeater {
        model: card.rows.length              // the same rows go on with new figures
        Column {
            id: entry
            required property int index
            readonly property var row: card.rows[index] ?? {label: "", value: ""}
            width: parent?.width ?? 0
            bottomPadding: share.visible ? 6 : 0
            Item {
                width: parent.width
                height: Math.max(line.height, pay.visible ? pay.height + 12 : 0)
                Pressable {                      // `opens`: what a tap tells more of
                    id: way
                    anchors.fill: parent
                    visible: text !== ""
                    text: entry.row.opens ? entry.row.label : ""
                    onClicked: card.rowOpened(entry.row.opens)
                    FocusRing { shown: way.visualFocus; inside: true }
                }
                DataLine {
                    id: line
                    anchors.verticalCenter: parent.verticalCenter
                    width: parent.width - (pay.visible ? pay.width + Space.medium : 0)
                    iconName: entry.row.icon ?? ""
                    text: entry.row.label
                    value: entry.row.value
                    detail: entry.row.caption ?? ""
                    quiet: entry.row.muted ?? false
                    lost: entry.row.lost ?? false
                }
                ActionTile {
                    id: pay
                    anchors { right: parent.right; verticalCenter: parent.verticalCenter }
                    visible: (entry.row.id ?? "") !== ""
                    text: "Pay out"
                    Accessible.name: `Pay out ${entry.row.label}`
                    onClicked: card.rowActed(entry.row.id)
                }
            }
            ShareBar {
                id: share
                visible: entry.row.share !== undefined
                share: entry.row.share ?? 0
            }
        }
    }
    Divider { width: parent.width; visible: card.part.sum !== undefined; color: Colors.line }
    DataLine {
        visible: card.part.sum !== undefined
        strong: true
        text: card.part.sum?.label ?? ""
        value: card.part.sum?.value ?? ""
        detail: card.part.sum?.caption ?? ""
    }
    DataLines {
        visible: lines.length > 0
        lines: (card.part.after ?? []).map(row => ({text: row.label, value: row.value}))
    }
    Caption {
        width: parent.width
        visible: text !== "" && card.bars.length === 0
        wrapMode: Text.Wrap
        topPadding: 6
        text: card.part.note ?? ""
    }
    Item { width: 1; height: Space.small; visible: card.part.button ?? false }
    Button {
        width: parent.width
        visible: text !== ""
        text: card.part.button ?? ""
        onClicked: card.buttonPressed()
    }
}
