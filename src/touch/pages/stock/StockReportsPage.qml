pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// Where the stock of a period went: to guests, into the bin, or nobody knows. Pulled down, it is added up anew.
Page {
    id: page
    required property string restaurantId
    property StockReportsController report: StockReportsController { restaurantId: page.restaurantId }
    readonly property real margin: Fit.margin(width, width >= Fit.expanded ? 1080 : 720, Space.large)
    readonly property var parts: partsOf()
    readonly property int columns: width - 2 * margin >= 772 ? 2 : 1
    title: "Stock reports"
    tinted: true
    widest: width >= Fit.expanded ? 1080 : 720

    function rowOf(line: var): var {
        return {label: line.name, value: line.value, lost: line.missing, caption: Array.of(`${line.number} ${line.unit}`, line.note).filter(text => text !== "").join(" · ")}
    }
    function partsOf(): var {
        const reasons = Array.from(report.reasons), wasted = Array.from(report.wasted), differences = Array.from(report.differences)
        return Array.of(
            {title: "Stock in and out", rows: Array.from(report.figures)},
            {title: "Wastage by reason", rows: reasons, note: reasons.length > 0 ? "" : "No wastage recorded. Record it from an item: Inventory → item → Wastage."},
            {title: "Most wasted items", rows: wasted.map(rowOf)},
            {title: "Variance (stock counts)", rows: differences.map(rowOf),
             note: differences.length > 0 ? "" : "Count your stock (Inventory → Count stock) to see what goes missing. The difference between the count and the expected stock shows here."}
        ).filter(part => part.rows.length > 0 || part.note)
    }

    Chips {
        id: periods
        y: 10
        margin: page.margin
        x: 0
        width: parent.width
        options: page.report.periods
        selected: page.report.period
        onChanged: period => page.report.period = period
    }
    ScrollPane {
        anchors { top: periods.bottom; topMargin: 10; bottom: parent.bottom }
        width: parent.width
        margin: page.margin
        below: Space.large
        spacing: Space.medium
        interactive: true
        boundsBehavior: Flickable.DragOverBounds
        flickableDirection: Flickable.VerticalFlick
        onDraggingChanged: if (!dragging && verticalOvershoot < -70) page.report.refresh()
        Caption { visible: page.report.loading; text: "Loading…" }
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: page.report.error; color: Colors.danger }
        Flow {
            id: cards
            width: parent.width
            visible: page.report.ready
            spacing: Space.medium
            Repeater {
                model: page.parts.length
                ReportCard {
                    required property int index
                    width: (cards.width - (page.columns - 1) * cards.spacing) / page.columns
                    part: page.parts[index] ?? {title: ""}
                }
            }
        }
    }
}
