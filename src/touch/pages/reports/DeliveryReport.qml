pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// How own delivery went: the riders, their cash, and the orders of the website.
Column {
    id: view
    required property DeliveryReportController report
    readonly property bool wide: width >= 640
    width: parent?.width ?? 0
    spacing: Space.medium
    Remark { iconName: Icons.info; ink: Colors.warning; text: view.report.note }
    Caption { visible: view.report.loading; text: "Counting deliveries…" }
    Grid {
        id: tiles
        readonly property int count: view.wide ? 4 : 2
        width: parent.width
        columns: count
        spacing: Space.medium
        Repeater {
            model: view.report.tiles
            StatTile {
                required property var modelData
                width: (tiles.width - (tiles.count - 1) * tiles.spacing) / tiles.count
                text: modelData.text
                value: view.report.loading ? "–" : modelData.value      // those are of other days
            }
        }
    }
    Card {
        visible: !view.report.loading && view.wide && view.report.table.length > 0
        title: "Riders"
        RiderTable { columns: view.report.columns; rows: view.report.table }
    }
    ReportCard { visible: !view.report.loading && (!view.wide || view.report.table.length === 0); part: Object.assign({title: "Riders"}, view.report.riders) }
    ReportCard { visible: !view.report.loading; part: ({title: "Delivery bills", rows: view.report.bills, note: view.report.waiting}) }
    ReportCard {
        visible: !view.report.loading
        part: ({title: "Website delivery orders", rows: view.report.web, note: "From the orders still on this device (cleared ones are not counted)."})
    }
}
