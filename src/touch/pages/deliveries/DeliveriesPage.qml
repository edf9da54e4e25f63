pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Who brings which order, and which order waits for somebody. Whatever waits is amber or red, the rest is plain.
Page {
    id: page
    property string restaurantId
    property string wanted                   // a delivery, or an order from the website
    property DeliveriesController board: DeliveriesController {
        restaurantId: page.restaurantId
        focus: page.wanted
        onBillWanted: billId => Navigation.push("BillDetailPage", {restaurantId: page.restaurantId, billId})
        onDeliveryWanted: deliveryId => Navigation.push("RiderDeliveryPage", {restaurantId: page.restaurantId, deliveryId})
        onBilling: start => Navigation.push("CounterPage", {restaurantId: page.restaurantId, start, showsCart: true})
    }
    readonly property bool wide: width >= Fit.expanded
    property bool found: false               // what it was opened for
    property Item held: null                 // at the top of what is in sight: it stays there, though something comes above it
    property real heldAt: 0
    title: "Own delivery"
    tinted: true
    widest: wide ? 1200 : Fit.readable
    actions: IconButton {
        icon.name: Icons.delivery
        text: "Riders"
        onClicked: Navigation.push("RidersPage", {restaurantId: page.restaurantId})
    }
    T.StackView.onActivated: board.returned()

    function show(card: Item): void {        // once, though the lists change
        if (found)
            return
        found = true
        held = card
        heldAt = pane.height / 5
        settling.start()
    }
    function hold(): void {
        let part = first, y = pane.contentY - pane.above - all.y
        while (part && !(part instanceof CardPlace)) {
            const inside = part.childAt(1, y)
            y -= inside?.y ?? 0
            part = inside
        }
        held = pane.contentY > 0 ? part ?? held : null
        heldAt = held ? placeOf(held) - pane.contentY : 0
    }
    function placeOf(card: Item): real { return card.mapToItem(pane.contentItem, 0, 0).y }
    function keep(): void {
        const y = held ? Math.max(0, Math.min(placeOf(held) - heldAt, pane.contentHeight - pane.height)) : pane.contentY
        if (Math.abs(y - pane.contentY) >= 1)                            // else a finger's swing would end there
            pane.contentY = y
    }
    Timer { id: settling; interval: 1; onTriggered: page.keep() }       // once everything has its place

    component Stage: Column {
        id: part
        required property string stage
        readonly property var words: page.board.titles[stage] ?? {title: "", note: "", empty: ""}
        width: parent?.width ?? 0
        spacing: Space.small
        SectionRule { text: part.words.title; note: part.words.note }
        Caption { width: parent.width; visible: text !== ""; text: part.words.empty }
        CardColumn { model: page.board[part.stage]; board: page.board; around: pane; onWanted: place => page.show(place) }
    }
    ScrollPane {
        id: pane
        anchors.fill: parent
        margin: Fit.margin(width, page.widest)
        above: Space.medium
        below: 28
        onContentYChanged: page.hold()
        onContentHeightChanged: page.keep()
        Notice {
            visible: page.board.off
            iconName: Icons.delivery
            text: "Own delivery is off. The owner turns it on in More → Own delivery."
        }
        EmptyState {
            visible: page.board.isEmpty
            icon: Icons.delivery
            title: "No deliveries yet"
            message: "Make a Delivery bill on the Counter with own delivery, or turn on website delivery orders."
        }
        Row {
            id: all
            width: parent.width
            visible: !page.board.isEmpty
            spacing: 20
            Column {
                id: first
                width: page.wide ? (parent.width - 20) / 2 : parent.width
                spacing: Space.small
                PauseRow { visible: page.board.takesWeb; pausedTill: page.board.pausedTill; waits: page.board.pauseWaits; onClicked: page.board.pause() }
                SectionRule { visible: orders.visible; text: "Website orders"; note: page.board.webCount || "" }
                Column {
                    id: orders
                    width: parent.width
                    visible: page.board.takesWeb || page.board.webCount > 0
                    spacing: Space.small
                    Caption { visible: page.board.webCount === 0; text: "No website orders waiting" }
                    CardColumn { web: true; model: page.board.web; board: page.board; around: pane; onWanted: place => page.show(place) }
                }
                StageStrip {
                    visible: !page.wide
                    stages: page.board.stages
                    selected: page.board.stage
                    onChanged: stage => page.board.stage = stage
                }
                Remark {
                    visible: !page.wide && page.board.stage !== "waiting" && page.board.stages[0].count === 0 && !page.board.stages[3].alert
                    iconName: Icons.check
                    ink: Colors.brandInk
                    text: "All clear. Every delivery has a rider."
                }
                Repeater {
                    model: [page.wide ? "waiting" : page.board.stage]
                    Stage { required property string modelData; stage: modelData }
                }
            }
            Column {
                width: page.wide ? first.width : 0
                visible: page.wide
                spacing: Space.small
                Repeater {
                    model: page.wide ? ["kitchen", "out", "done"] : []
                    Stage { required property string modelData; stage: modelData }
                }
            }
        }
    }
}
