pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Touch

// All that has happened to a customer's points. Pulled down, it fetches what is new.
Page {
    id: page
    required property string restaurantId
    required property string customerId
    property PointsController points: PointsController {
        restaurantId: page.restaurantId
        customerId: page.customerId
    }
    readonly property real margin: Fit.margin(width, 720, Space.large)
    title: "Points history"
    Chips {
        id: kinds
        x: 0
        y: Space.tiny
        width: parent.width
        margin: page.margin
        options: page.points.kinds
        selected: page.points.kind
        onChanged: kind => page.points.kind = kind
    }
    Chips {
        id: periods
        x: 0
        anchors { top: kinds.bottom; topMargin: Space.small }
        width: parent.width
        margin: page.margin
        options: page.points.period.options
        selected: page.points.period.chosen
        onChanged: period => page.points.period.choose(period)
    }
    ScrollPane {
        anchors { top: periods.bottom; topMargin: Space.medium; bottom: parent.bottom }
        width: parent.width
        margin: page.margin
        below: Space.page
        spacing: Space.medium
        interactive: true
        boundsBehavior: Flickable.DragOverBounds
        flickableDirection: Flickable.VerticalFlick
        onDraggingChanged: if (!dragging && verticalOvershoot < -70) page.points.load()
        onContentYChanged: if (contentHeight - height - contentY < 400) page.points.history.reached()
        Figures { figures: Array.from(page.points.totals).map(total => ({text: total.label, value: total.value})) }
        Caption { visible: text !== ""; text: page.points.history.countedSince }
        Column {
            width: parent.width
            Repeater {
                model: page.points.entries
                LedgerEntry {
                    required entry
                    required heading
                }
            }
            HistoryFoot { history: page.points.history; whyEmpty: page.points.whyEmpty }
        }
    }
}
