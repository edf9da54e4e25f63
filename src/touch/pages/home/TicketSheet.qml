pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// One order of the kitchen in full. Each dish can be moved on by itself.
Sheet {
    id: sheet
    required property TicketBoard tickets
    property var order: ({})                 // see ticket_details.h
    readonly property var live: tickets.details
    onLiveChanged: if (live.ticketId) order = live
    title: order.title ?? ""
    subtitle: Fit.parts([order.kind, order.detail].filter(part => part).join(" · "))
    padded: true
    actions: Item {
        width: stage.width + Space.page - Space.medium
        height: Size.target
        StagePill { id: stage; anchors.verticalCenter: parent.verticalCenter; stage: sheet.order.stage ?? 0 }
    }
    Row {
        id: figures
        width: parent.width
        spacing: Space.small
        Repeater {
            model: sheet.order.figures ?? []
            Rectangle {
                id: figure
                required property var modelData
                readonly property color ink: modelData.tone === Tint.Danger ? Colors.danger : modelData.tone === Tint.Warning ? Colors.warning : Colors.ink
                width: (figures.width - 2 * Space.small) / 3
                height: 34 + Type.lineHeight(Type.strong.pixelSize) + 2 * Type.lineHeight(Type.hint.pixelSize)
                radius: Size.radius
                color: Colors.fill
                Column {
                    x: 10
                    anchors.verticalCenter: parent.verticalCenter
                    width: parent.width - 2 * x
                    spacing: 2
                    Label { width: parent.width; text: figure.modelData.label; font: Type.hint; color: Colors.muted }
                    Label { width: parent.width; fontSizeMode: Text.HorizontalFit; minimumPixelSize: 12; text: figure.modelData.value; font: Type.strong; color: figure.ink }
                    Label { width: parent.width; text: figure.modelData.note; font: Type.hint; color: figure.modelData.tone === Tint.Neutral ? Colors.muted : figure.ink }
                }
            }
        }
    }
    Repeater {
        model: sheet.order.notes ?? []
        Column {
            id: note
            required property string modelData
            width: parent.width
            topPadding: 10
            Notice { iconName: Icons.note; text: note.modelData }
        }
    }
    SectionRule { text: "Items"; note: sheet.order.counts ?? "" }
    Repeater {
        model: (sheet.order.lines ?? []).length
        TicketDish {
            required property int index
            line: sheet.order.lines[index] ?? {}
            onMoved: lineId => sheet.tickets.advance(lineId)
        }
    }
    Item {
        width: parent.width
        height: sum.implicitHeight + 20
        Label { y: 10; text: sheet.order.sumLabel ?? ""; font: Type.strong }
        Label { id: sum; anchors.right: parent.right; y: 10; text: sheet.order.sum ?? ""; font: Type.section }
    }
    SectionRule {
        visible: (sheet.order.facts ?? []).length > 0 || kots.visible
        text: sheet.order.heading ?? ""
    }
    DetailRows { rows: sheet.order.facts ?? [] }
    Flow {
        id: kots
        width: parent.width
        visible: (sheet.order.kots ?? []).length > 0
        topPadding: 6
        spacing: 6
        Label { text: "KOTs"; font: Type.small; color: Colors.muted }
        Repeater {
            model: sheet.order.kots ?? []
            Tag {
                required property var modelData
                text: modelData.isThis ? `#${modelData.no} · this` : `#${modelData.no}`
                tone: modelData.isThis ? Tint.Success : Tint.Neutral
            }
        }
    }
    pinned: Row {
        id: ways
        readonly property real each: (width - (all.visible ? 10 : 0)) / (all.visible ? 2 : 1)
        width: parent.width
        topPadding: Space.small
        spacing: 10
        Button {
            width: ways.each
            height: Size.action
            text: sheet.order.open ?? ""
            onClicked: {
                sheet.reject()
                sheet.tickets.open(sheet.order.ticketId)
            }
        }
        Button {
            id: all
            width: ways.each
            visible: text !== ""
            main: true
            text: sheet.order.action ?? ""
            onClicked: {
                sheet.reject()
                if (sheet.order.isServing)
                    sheet.tickets.serveLines(sheet.order.ticketId, [])
                else
                    sheet.tickets.markReady(sheet.order.ticketId)
            }
        }
    }
}
