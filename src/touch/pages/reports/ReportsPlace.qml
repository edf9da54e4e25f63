pragma ComponentBehavior: Bound
import QtQuick
import Tillora.Kit
import Tillora.Pages
import Tillora.Touch

// How was today? A tap on a figure tells how it comes about.
Place {
    id: place
    property ReportsController report: ReportsController {
        restaurantId: place.home.restaurantId
        onClosing: day => Navigation.push("DayClosePage", {restaurantId: place.home.restaurantId, day})
    }
    property TipsController tips: TipsController { restaurantId: place.home.restaurantId; report: place.report }
    property bool delivers: false            // the view of own delivery shows
    property DeliveryReportController delivery: DeliveryReportController {
        restaurantId: place.home.restaurantId
        from: place.delivers ? place.report.from : 0
        to: place.report.to
        onChanged: if (!shows) place.delivers = false
    }
    property ShiftLines shifts: ShiftLines { restaurantId: place.home.restaurantId; day: place.report.day }
    readonly property bool wide: width >= Fit.expanded
    readonly property var parts: partsOf()
    readonly property var figures: report.figures
    title: "Reports"
    subtitle: report.exporting ? "Making the file…" : home.restaurantName
    pulls: true
    onPulled: {
        report.retry()
        tips.loadOthers()
    }
    actions: [
        IconButton {
            visible: place.report.canExport && !place.delivers
            enabled: !place.report.exporting
            icon.name: Icons.exportFile
            text: "Export (Excel or PDF)"
            onClicked: place.report.exportReport()
        },
        IconButton {
            visible: place.report.canExport && place.delivers
            enabled: place.delivery.canExport
            icon.name: Icons.exportFile
            text: "Export own delivery report (Excel)"
            onClicked: place.delivery.exportReport()
        },
        TextButton {
            visible: place.report.canCloseDay && place.report.closesDays && !place.delivers
            text: "Close day"
            onClicked: place.report.closeDay()
        }
    ]
    filters: [
        SegmentedTabs {
            visible: place.delivery.shows
            plain: true
            options: [{value: false, text: "Sales"}, {value: true, text: "Own delivery"}]
            selected: place.delivers
            onChanged: value => place.delivers = value
        },
        Chips {
            margin: place.margin
            options: place.report.periods
            selected: place.report.period
            onChanged: period => place.report.period = period
        }
    ]

    function partsOf(): var {                // the cards, each only where it has something to tell
        const days = report.days, margins = report.margins, dishes = Array.from(report.dishes)
        let all = [{title: "Sales by hour", bars: report.hours}, {title: "Payments", rows: report.payments}]
        if (tips.hasTips)
            all = [...all, {title: "Tips", rows: tips.sums},
                   {title: tips.heading, rows: tips.people, note: tips.missing, sum: tips.owed === "" ? undefined : {label: "Owed in all", value: tips.owed},
                    button: tips.canPay ? "Pay out tips" : ""}]
        if (shifts.rows.length > 0)
            all = [...all, {title: "Shifts", rows: shifts.rows}]
        if (days.bars.length > 0)
            all = [...all, {title: "Sales by day", bars: days.bars, best: days.best, note: days.note, initials: days.bars.length <= 7}]
        all = [...all, ...Array.from(report.sections)]
        if (margins.rows.length > 0)
            all = [...all, {title: "Dish margins", action: report.lowestFirst ? "Top profit" : "Lowest margin", intro: margins.intro, rows: margins.rows, note: margins.note}]
        if (dishes.length > 0)
            all = [...all, {title: "Top dishes", rows: dishes}]
        return all
    }
    function explain(metric: string): void {
        if (metric !== "" && !report.loading)
            Navigation.push("ReportDetailPage", {restaurantId: home.restaurantId, period: report.period, from: report.from, to: report.to, metric})
    }
    function payOut(staffId: string): void {
        Routes.ask("TipPayoutSheet", {restaurantId: home.restaurantId, tips, staffId}, null)
    }

    Notice {
        visible: text !== ""
        iconName: place.report.toFetch > 0 ? Icons.download : Icons.offline
        leads: place.report.toFetch === 0
        text: place.report.failure || (place.report.toFetch > 0 ? `Fetching older days: ${place.report.fetched} of ${place.report.toFetch}`
            : place.report.missing === "" ? "" : `${place.report.missing} Pull to retry.`)
        onClicked: place.report.retry()
    }
    Repeater {
        model: place.delivers ? 1 : 0
        DeliveryReport { report: place.delivery }
    }
    Item {
        width: parent.width
        visible: !place.delivers
        height: place.wide ? metrics.height : metrics.y + metrics.height
        SalesFigure {
            id: sales
            width: place.wide ? (parent.width - Space.large) / 2 : parent.width
            height: place.wide ? metrics.height : implicitHeight
            sales: place.figures[0] ?? {label: "", value: "", caption: "", badge: ""}
            onClicked: place.explain("net")
        }
        Flow {
            id: metrics
            x: place.wide ? sales.width + Space.large : 0
            y: place.wide ? 0 : sales.height + 8
            width: sales.width
            spacing: 8
            Repeater {
                model: Math.max(0, place.figures.length - 1)
                MetricTile {
                    required property int index
                    slim: index % 2 === 0 && index === place.figures.length - 2      // it stands alone in its line
                    width: slim ? sales.width : (sales.width - 8) / 2
                    metric: place.figures[index + 1] ?? {label: "", value: ""}
                    enabled: (metric.metric ?? "") !== ""
                    onClicked: place.explain(metric.metric)
                }
            }
        }
    }
    Item {
        id: columns
        visible: !place.delivers
        readonly property int count: place.wide ? 2 : 1
        readonly property int gap: place.wide ? Space.large : Space.medium
        width: parent.width
        height: childrenRect.height
        Repeater {
            id: cards
            model: place.parts.length            // the same cards go on with new figures
            ReportCard {
                required property int index
                readonly property Item above: cards.itemAt(index - columns.count)
                x: index % columns.count * (width + columns.gap)
                y: above ? above.y + above.height + columns.gap : 0
                width: (columns.width - (columns.count - 1) * columns.gap) / columns.count
                part: place.parts[index] ?? {title: ""}
                onActionWanted: place.report.lowestFirst = !place.report.lowestFirst
                onRowActed: id => place.payOut(id)
                onButtonPressed: place.payOut("")
            }
        }
    }
    Card {
        visible: place.report.dishes.length === 0 && !place.delivers
        title: "Top dishes"
        EmptyState {
            icon: Icons.reports
            title: "No top items yet"
            message: "Your best-selling dishes will show here once you start billing."
            examples: [{title: "Chicken biryani", detail: "32 sold today"}, {title: "Paneer tikka", detail: "21 sold today"}, {title: "Masala dosa", detail: "18 sold today"}]
        }
    }
}
