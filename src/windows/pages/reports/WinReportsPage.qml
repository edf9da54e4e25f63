pragma ComponentBehavior: Bound
import QtQuick
import QtQuick.Layouts
import QtQuick.Templates as T
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// What was sold in a period, and what it is made of.
FocusScope {
    id: page
    required property string restaurantId
    property ReportsController report: ReportsController {
        restaurantId: page.restaurantId
        onClosing: day => (page.T.StackView.view as PageStack).open("WinDayClosePage", {day})
    }
    readonly property var days: report.days              // each made once, however many controls show it
    readonly property var sections: report.sections
    readonly property var margins: report.margins
    readonly property var dishes: Array.from(report.dishes)
    readonly property bool hasDays: days.bars.length > 0
    WinBoard {
        anchors.fill: parent
        title: "Reports"
        subtitle: page.report.subtitle
        actions: [
            Button {
                visible: page.report.canExport
                enabled: !page.report.exporting
                icon.name: Icons.exportFile
                text: "Export (Excel or PDF)"
                onClicked: page.report.exportReport()
            },
            Button {
                visible: page.report.canCloseDay
                main: true
                icon.name: Icons.closeDay
                text: "Close day"
                onClicked: page.report.closeDay()
            }
        ]
        Item {
            width: parent.width
            height: periods.height
            WinSegmented {
                id: periods
                Accessible.name: "Period"
                segments: page.report.periods
                selected: page.report.period
                onChanged: period => page.report.period = period
            }
            ProgressBar {
                anchors { left: periods.right; leftMargin: Space.large; verticalCenter: parent.verticalCenter }
                width: Math.min(160, parent.width - x)
                visible: page.report.loading || page.report.toFetch > 0 || page.report.exporting
                label: page.report.toFetch > 0 ? "Fetching older days" : page.report.exporting ? "Exporting" : "Loading"
                indeterminate: page.report.toFetch === 0
                value: page.report.fetched / Math.max(1, page.report.toFetch)
            }
            Caption {
                anchors { left: periods.right; leftMargin: Space.large + 160 + Space.small; right: parent.right; verticalCenter: parent.verticalCenter }
                text: page.report.toFetch > 0 ? `Fetching older days: ${page.report.fetched} of ${page.report.toFetch}` : page.report.exporting ? "Making the file…" : ""
            }
        }
        InfoBar {
            width: parent.width
            visible: message !== ""
            tone: page.report.failure === "" ? Tint.Warning : Tint.Danger
            message: page.report.failure || page.report.missing
            action: "Retry"
            onActed: page.report.retry()
        }
        WinFigures { figures: page.report.figures }
        GridLayout {
            width: parent.width
            columns: width >= 900 ? 2 : 1
            columnSpacing: Space.large
            rowSpacing: Space.large
            WinSection {
                Layout.preferredWidth: 3
                title: page.hasDays ? "Sales by day" : "Sales by hour"
                WinBars {
                    bars: page.hasDays ? page.days.bars : page.report.hours
                    best: page.hasDays ? page.days.best : -1
                }
                WinNote {
                    visible: text !== ""
                    text: page.days.note
                }
            }
            ReportSection {
                Layout.preferredWidth: 2
                title: "Payments"
                rows: page.report.payments
            }
        }
        WinCardGrid {
            minimum: 340
            WinSection {
                visible: page.hasDays
                title: "Sales by hour"
                WinBars { bars: page.report.hours }
            }
            Repeater {
                model: page.sections.length           // the same cards go on with new figures
                ReportSection {
                    required property int index
                    readonly property var section: page.sections[index] ?? {title: "", rows: []}
                    title: section.title
                    rows: section.rows
                    sum: section.sum
                    note: section.note ?? ""
                }
            }
            WinSection {
                visible: page.dishes.length === 0
                title: "Top dishes"
                WinEmpty {
                    width: parent.width
                    icon: Icons.reports
                    title: "No top items yet"
                    message: "Your best-selling dishes will show here once you start billing."
                }
            }
            WinSection {
                visible: page.dishes.length > 0
                title: "Top dishes"
                TextMetrics {
                    id: widest
                    font: Type.body
                    text: page.dishes.reduce((longest, dish) => dish.count.length > longest.length ? dish.count : longest, "")
                }
                Repeater {
                    model: page.dishes.length
                    DishRow {
                        required property int index
                        readonly property var dish: page.dishes[index] ?? {name: "", count: "", value: ""}
                        place: index + 1
                        count: dish.count
                        name: dish.name
                        value: dish.value
                        countWidth: Math.ceil(widest.advanceWidth)
                    }
                }
            }
            ReportSection {
                visible: rows.length > 0
                title: "Dish margins"
                intro: page.margins.intro
                rows: page.margins.rows
                note: page.margins.note
                trailing: WinSegmented {
                    compact: true
                    Accessible.name: "Margin view"
                    segments: [{value: false, text: "Top profit"}, {value: true, text: "Lowest margin"}]
                    selected: page.report.lowestFirst
                    onChanged: lowest => page.report.lowestFirst = lowest
                }
            }
        }
    }
}
