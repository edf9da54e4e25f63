pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// What all outlets sold, and which of them how much: a tap on one shows why.
Page {
    id: page
    required property string restaurantId
    property OutletReportController report: OutletReportController { restaurantId: page.restaurantId }
    readonly property bool wide: width >= Fit.expanded
    readonly property real margin: Fit.margin(width, widest)
    readonly property var parts: report.parts
    readonly property var sum: report.sum
    title: "Combined reports"
    tinted: true
    widest: wide ? 1080 : Fit.readable
    actions: IconButton {
        visible: page.report.canExport
        icon.name: Icons.exportFile
        text: "Export to Excel"
        onClicked: page.report.exportReport()
    }
    ScrollPane {
        id: pane
        anchors.fill: parent
        margin: page.margin
        above: Space.medium
        below: Space.large
        spacing: Space.medium
        interactive: true
        boundsBehavior: Flickable.DragOverBounds
        flickableDirection: Flickable.VerticalFlick
        onDraggingChanged: if (!dragging && verticalOvershoot < -70) page.report.refresh()
        Column {
            width: parent.width
            spacing: Space.tiny
            Chips { margin: page.margin; options: page.report.periods; selected: page.report.period; onChanged: period => page.report.period = period }
            Chips { visible: options.length > 0; margin: page.margin; options: page.report.choices; selected: page.report.outlet; onChanged: outlet => page.report.outlet = outlet }
        }
        Caption { visible: page.report.loading; text: "Loading…" }
        Label { width: parent.width; visible: text !== ""; wrapMode: Text.Wrap; text: page.report.error; color: Colors.danger }
        Figures {
            visible: page.report.ready
            text: page.sum.text
            value: page.sum.value
            detail: page.sum.detail
            figures: page.sum.figures
            columns: 2
        }
        Notice { visible: text !== ""; iconName: Icons.warning; text: page.report.missing }
        Notice { visible: text !== ""; iconName: Icons.receipt; text: page.report.unpaid }
        Row {
            id: columns
            readonly property int count: page.wide ? 2 : 1
            width: parent.width
            visible: page.report.ready
            spacing: Space.medium
            Repeater {
                model: columns.count
                Column {
                    id: column
                    required property int index
                    width: (columns.width - (columns.count - 1) * 12) / columns.count
                    spacing: Space.medium
                    Repeater {
                        model: Math.ceil((page.parts.length - column.index) / columns.count)
                        ReportCard {
                            required property int index
                            part: page.parts[index * columns.count + column.index] ?? {title: ""}
                            onRowOpened: outlet => {
                                page.report.outlet = outlet
                                pane.contentY = 0
                            }
                        }
                    }
                }
            }
        }
    }
}
