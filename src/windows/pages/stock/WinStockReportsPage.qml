pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Windows

// Where the stock of a period went: to guests, into the bin, or nobody knows.
FocusScope {
    id: page
    required property string restaurantId
    property StockReportsController report: StockReportsController { restaurantId: page.restaurantId }
    readonly property var figures: Array.from(report.figures)            // each made once, however many controls show it
    readonly property string meaning: figures[3]?.caption ?? ""          // of count differences: it stands above their list
    readonly property var reasons: report.reasons
    readonly property var wasted: report.wasted
    readonly property var differences: report.differences
    WinBoard {
        anchors.fill: parent
        focus: true
        title: "Stock reports"
        actions: Button { icon.name: Icons.refresh; text: "Refresh"; onClicked: page.report.refresh() }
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
                visible: page.report.loading
                label: "Loading"
                indeterminate: true
            }
        }
        InfoBar {
            width: parent.width
            visible: message !== ""
            tone: Tint.Danger
            message: page.report.error
        }
        WinFigures { visible: page.report.ready; alike: true; least: width >= 760 ? 190 : 380; figures: page.figures.map((figure, index) => index < 3 ? figure : Object.assign({}, figure, {caption: ""})) }
        WinCardGrid {
            visible: page.report.ready
            minimum: 400
            WinSection {
                title: "Wastage by reason"
                Repeater {
                    model: page.reasons
                    WinFigureRow {
                        required property var modelData
                        label: modelData.label
                        value: modelData.value
                        share: modelData.share
                    }
                }
                WinNote { visible: page.reasons.length === 0; leftPadding: 0; topPadding: 0; text: "No wastage recorded. Record it from an item: Inventory → item → Wastage." }
            }
            WinSection {
                title: "Variance (stock counts)"
                WinNote { visible: text !== ""; leftPadding: 0; topPadding: 0; text: page.meaning }
                Repeater { model: page.differences; StockLine { required property var modelData; line: modelData } }
                WinNote {
                    visible: page.differences.length === 0
                    leftPadding: 0
                    topPadding: 0
                    text: "Count your stock (Inventory → Count stock) to see what goes missing. The difference between the count and the expected stock shows here."
                }
            }
            WinSection {
                visible: page.wasted.length > 0
                title: "Most wasted items"
                Repeater { model: page.wasted; StockLine { required property var modelData; line: modelData } }
            }
        }
    }
}
