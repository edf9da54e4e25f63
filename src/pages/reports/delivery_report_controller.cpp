/*
 * Keeps a live report on a restaurant's own deliveries for a chosen range of days and turns it
 * into tiles, rider cards, a table, bill rows and an Excel file. Changes of range, restaurant or
 * time all go through update(), which decides whether a report is followed at all; followReport()
 * then starts a new one only if something it depends on has changed. Results land in m_shown, from
 * which the display methods read, so the last figures stay up while newer ones are being read. The
 * export reads the database by itself and doesn't use m_shown.
 */
#include "pages/reports/delivery_report_controller.h"
#include "core/business_day.h"
#include "core/db/docs.h"
#include "core/env.h"
#include "core/money/money.h"
#include "core/widgets/qml_type.h"
#include "features/data/records.h"
#include "features/exports/export_data.h"
#include "features/orders/fetch_days.h"
#include "features/orders/older_days.h"
#include "features/orders/orders_repository.h"
#include "pages/dialogs/dialogs.h"
#include "pages/reports/report_rows.h"

namespace {

const QString dot = QStringLiteral(" · ");

QString kmText(double km)
{
    return numberText(km);
}

QString nameOf(const RiderFigures &rider)
{
    return rider.name.isEmpty() ? QStringLiteral("Rider") : rider.name;
}

QVariantMap reportRow(const QString &label, const QString &value, const QString &caption)
{
    return {{"label", label}, {"value", value}, {"caption", caption}};
}

}

void DeliveryReportController::start()
{
    followRestaurant();
    followMinutes();
    update();
}

void DeliveryReportController::fetch()
{
    RestaurantPage::fetch();
    update();
}

void DeliveryReportController::setFrom(int day)
{
    // Going from days 1 to 7 to days 8 to 14 passes through 8 to 7. update() starts no report for
    // such a reversed range, so the earlier one stays until setTo() completes the new range.
    m_from = day;
    update();
}

void DeliveryReportController::setTo(int day)
{
    m_to = day;
    update();
}

void DeliveryReportController::update()
{
    // Dropping the report also makes followReport() start afresh later, even for the same range.
    // m_shown is kept, so the old figures are there at once.
    if (isHidden())
        m_report = nullptr;                  // until somebody looks again
    else if (!m_restaurantId.isEmpty() && restaurant() && shows() && m_from > 0 && m_to >= m_from)
        followReport();
    RestaurantPage::update();
}

void DeliveryReportController::followReport()
{
    // The day turns over at the restaurant's own start of day, not necessarily at midnight.
    const int today = businessDay(providers().get<Clock>()->now(), restaurant()->dayStartMinutes());
    // All that makes a running report outdated. Today is included so that a new business day
    // starts a new report, and the settings because the read below works on a copy of the
    // restaurant.
    auto wish = std::tuple(m_from, m_to, today, restaurant()->settings);
    if (m_report && wish == m_followed)
        return;
    m_followed = std::move(wish);
    // A late signal from the old report would otherwise be handled as if it belonged to the new
    // one.
    if (m_report)
        m_report->disconnect(this);
    const auto topic = [this](const QString &kind) { return docsTopic(m_restaurantId, kind); };
    // A change under one of these topics concerns the figures. A kind of record that the report
    // begins to read needs its topic here, or the figures would go stale.
    const Topics topics{topic(DocKind::bill), topic(DocKind::delivery), topic(DocKind::riderDuty), topic(DocKind::webOrder), topic("acc"), outboxTopic(m_restaurantId), wholeDaysTopic(m_restaurantId)};
    // Restaurant and range are copied in, so the read touches no member and keeps to the range it
    // was started for.
    const auto read = [restaurant = *restaurant(), range = DayRange{m_from, m_to}](Tx &tx) {
        return deliveryReportNow(tx, restaurant, range);
    };
    m_report = LiveReport<DeliveryReport>::of(providers().get<AppDatabase>(), topics, read);
    connect(m_report.get(), &LiveReportBase::changed, this, [this] {
        // There may be no value yet; the earlier figures then stay.
        if (m_report && m_report->value()) {
            m_shown = m_report->value();
            // Taken from what is followed, not from m_from and m_to, which may already have moved
            // on to a range without a report.
            m_days = {std::get<0>(m_followed), std::get<1>(m_followed)};
        }
        // This doesn't go round in circles: followReport() finds its wish unchanged and returns.
        update();
    });
}

bool DeliveryReportController::shows() const
{
    return restaurant() && DeliverySettings::of(*restaurant()).on;
}

QVariantList DeliveryReportController::tiles() const
{
    if (!m_shown)
        return {};
    const RiderFigures &total = m_shown->total;
    const auto tile = [](const char *text, const QString &value) { return QVariantMap{{"text", QString::fromUtf8(text)}, {"value", value}}; };
    return {tile("Delivered", QString::number(total.delivered)), tile("Not delivered", QString::number(total.failed)),
            tile("Avg picked up → delivered", deliveryMinutesText(total.rideMinutes)), tile("Avg order → delivered", deliveryMinutesText(total.totalMinutes))};
}

QString DeliveryReportController::shortOver(const RiderFigures &rider) const
{
    // Counted 115000 against 120000 expected gives -5000, shown as 5000 paise short. The sign goes
    // into the word, so the sum is shown without it.
    const qint64 difference = rider.counted - rider.expected;
    return difference == 0 ? QStringLiteral("Even") : money(std::abs(difference)) + (difference < 0 ? " short" : " over");
}

QVariantMap DeliveryReportController::card(const RiderFigures &rider) const
{
    // Only the delivered count is always there. Other parts are left out when zero or unknown, to
    // keep the caption short.
    QStringList parts{QStringLiteral("%1 delivered").arg(rider.delivered)};
    if (rider.failed > 0)
        parts << QStringLiteral("%1 not delivered").arg(rider.failed);
    if (rider.out > 0)
        parts << QStringLiteral("%1 out").arg(rider.out);
    if (rider.rideMinutes)
        parts << "ride " + deliveryMinutesText(rider.rideMinutes);
    if (rider.totalMinutes)
        parts << "end to end " + deliveryMinutesText(rider.totalMinutes);
    if (rider.km > 0)
        parts << QStringLiteral("≈ ") + kmText(rider.km) + " km";
    if (rider.collected > 0)
        parts << "cash " + money(rider.cash) + " of " + money(rider.collected);
    // Without a handover nothing has been counted, and a difference would mean nothing.
    if (rider.handovers > 0)
        parts << shortOver(rider).toLower();
    return reportRow(nameOf(rider), m_shown->showsPay ? "Pay " + money(rider.pay) : QString(), parts.join(dot));
}

QVariantMap DeliveryReportController::riders() const
{
    if (!m_shown)
        return {};
    // An empty list has two readings: older days without detail by rider, or no deliveries so far.
    if (m_shown->riders.isEmpty())
        return {{"note", m_shown->olderDays ? QStringLiteral("No rider detail for this period.") : QStringLiteral("Deliveries your riders make will be counted here.")}};
    QVariantList rows;
    for (const RiderFigures &rider : m_shown->riders) {
        QVariantMap shown = card(rider);
        shown["icon"] = "customer";
        rows << shown;
    }
    // The total is held in the same type as a rider, so card() serves for both.
    return {{"rows", rows}, {"sum", card(m_shown->total)}};
}

QStringList DeliveryReportController::columns() const
{
    // These names and the cells in row() must keep the same order. Pay comes last in both, under
    // the same condition.
    QStringList names{QStringLiteral("Rider"), QStringLiteral("Delivered"), QStringLiteral("Not delivered"), QStringLiteral("Ride"), QStringLiteral("End to end"),
                      QStringLiteral("≈ km"), QStringLiteral("Cash"), QStringLiteral("Short / over")};
    if (m_shown && m_shown->showsPay)
        names << QStringLiteral("Pay est.");
    return names;
}

QVariantMap DeliveryReportController::row(const RiderFigures &rider) const
{
    // A dash stands where there was no handover, as "Even" would claim that the cash had been
    // counted.
    QStringList cells{nameOf(rider), QString::number(rider.delivered), QString::number(rider.failed), deliveryMinutesText(rider.rideMinutes),
                      deliveryMinutesText(rider.totalMinutes), kmText(rider.km), money(rider.cash), rider.handovers > 0 ? shortOver(rider) : QStringLiteral("–")};
    if (m_shown->showsPay)
        cells << money(rider.pay);
    // The flag marks missing cash only; a surplus doesn't set it.
    return {{"cells", cells}, {"short", rider.handovers > 0 && rider.counted < rider.expected}};
}

QVariantList DeliveryReportController::table() const
{
    QVariantList rows;
    // Without riders there is no total row either, so the table is entirely empty.
    if (!m_shown || m_shown->riders.isEmpty())
        return rows;
    for (const RiderFigures &rider : m_shown->riders)
        rows << row(rider);
    rows << row(m_shown->total);
    return rows;
}

QVariantList DeliveryReportController::bills() const
{
    if (!m_shown)
        return {};
    const RiderFigures &total = m_shown->total;
    QVariantList rows{reportRow(QStringLiteral("Own-delivery bills"), money(m_shown->sales), countOf(m_shown->bills, "bill")),
                      reportRow(QStringLiteral("Delivery charges"), money(m_shown->charges), "On " + countOf(m_shown->chargedBills, "bill"))};
    if (total.collected > 0)
        rows << reportRow(QStringLiteral("Collected at the door"), money(total.collected), "Cash " + money(total.cash) + QStringLiteral(" · rest by UPI"));
    // The three sums go in with two calls: the first fills %1, the second fills %2 and %3
    // together.
    if (total.handovers > 0)
        rows << reportRow(QStringLiteral("Cash handovers"), shortOver(total), QStringLiteral("%1 · counted %2 of %3").arg(total.handovers).arg(money(total.counted), money(total.expected)));
    if (m_shown->showsPay)
        rows << reportRow(QStringLiteral("Rider pay estimate"), money(total.pay), QStringLiteral("Per delivery and per km, from Own delivery settings"));
    return rows;
}

QString DeliveryReportController::waiting() const
{
    QStringList parts;
    // Out now and waiting for a rider are separate counts; if both are zero the text is empty.
    if (m_shown && m_shown->total.out > 0)
        parts << QStringLiteral("%1 out now").arg(m_shown->total.out);
    if (m_shown && m_shown->waiting > 0)
        parts << QStringLiteral("%1 waiting for a rider").arg(m_shown->waiting);
    return parts.join(dot);
}

QVariantList DeliveryReportController::web() const
{
    if (!m_shown)
        return {};
    return {reportRow(QStringLiteral("Received %1").arg(m_shown->webReceived), {},
                      QStringLiteral("Accepted %1 · rejected %2").arg(m_shown->webAccepted).arg(m_shown->webRejected))};
}

void DeliveryReportController::exportReport()
{
    // Exports the range as set now, even if the figures on screen still belong to an earlier one.
    // The restaurant is passed as a copy, so the export keeps it through its waits.
    if (canExport() && may("accounts", "export reports"))
        launch(exportNow(this, *restaurant(), {m_from, m_to}));
}

// Days that this device doesn't hold are fetched first; those that can't be had are named.
Task<> DeliveryReportController::exportNow(QPointer<DeliveryReportController> self, Restaurant restaurant, DayRange range)
{
    // All that is needed from the page is fetched before the first wait, because the page may be
    // gone after it.
    const auto database = self->providers().get<AppDatabase>();
    const auto orders = self->providers().get<OrdersRepository>();
    const Clock clock = *self->providers().get<Clock>();
    const QString footer = QStringLiteral("Made with Tillora · %1 · Generated %2").arg(self->providers().get<Env>()->site.host(), clock.now().toString(QStringLiteral("dd/MM/yyyy HH:mm")));
    // Used twice: first to learn what to fetch, then to see what is still missing. Today is fixed
    // here, so both rounds go by the same day even if it turns over meanwhile.
    const auto find = [id = restaurant.id, days = daysIn(range), today = businessDay(clock.now(), restaurant.dayStartMinutes())](Tx &tx) { return missingDays(tx, id, days, today); };
    if (const QList<int> missing = co_await database->report(find); !missing.isEmpty())
        co_await runBusy(self, QStringLiteral("Fetching older days…"), fetchDays(orders, restaurant.id, missing, [](int) { return true; }));
    // Figures and missing days come from one read, so the note about gaps fits the figures it
    // stands beside.
    const auto read = [=](Tx &tx) { return std::pair(deliveryReportNow(tx, restaurant, range), find(tx)); };
    const auto [report, missing] = co_await database->report(read);
    // The page may have been closed during the waits, and sharing needs it.
    if (!self)
        co_return;
    const QString about = QStringLiteral("Own delivery · ") + rangeDatesText(range);
    QList<XlsxSheet> sheets = deliveryReportSheets(report, restaurant.name, about, footer);
    // At most one note. It goes onto the first sheet and also to shareFile(), so the gap is named
    // inside the file as well as outside it.
    const QStringList lacks = missing.isEmpty() ? QStringList() : QStringList(notFetchedText(missing));
    for (const QString &note : lacks)
        sheets.first().add({"Note", note});
    shareFile(self, buildXlsx(sheets, restaurant.name + dot + about), deliveryReportFileName(shortenedName(restaurant.name), range), lacks);
}

TILLORA_QML_TYPE("Tillora.Pages", DeliveryReportController)
#include "moc_delivery_report_controller.cpp"
