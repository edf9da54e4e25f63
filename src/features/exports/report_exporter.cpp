/*
 * Gathers what a file needs and has it written. make() first fetches days and expenses that are
 * missing here, then reads the data in one go, adds the supplier ledger from the server and leaves
 * the writing to a worker. Bills that can't be had end it with an exception, while missing
 * expenses or ledgers become notes that travel with the file. Between the stages `step` is asked
 * whether to go on.
 */
#include "features/exports/report_exporter.h"
#include "core/async/on_worker.h"
#include "core/business_day.h"
#include "core/db/app_database.h"
#include "core/env.h"
#include "core/errors/errors.h"
#include "features/data/restaurant_data_repository.h"
#include "features/exports/build_report.h"
#include "features/exports/report_pdf.h"
#include "features/exports/tally_xml.h"
#include "features/orders/fetch_days.h"
#include "features/orders/older_days.h"
#include "features/orders/orders_repository.h"
#include <algorithm>

namespace {

// Uses the bills up: to forget 15,000 of them takes a while, too.
QByteArray bytesOf(const ExportWish &wish, ExportData &data)
{
    // Tally is built straight from the bills, the other formats from a ReportDoc. Either way the
    // bills are moved out, and what follows may use the context alone.
    if (wish.format == ReportFormat::Tally)
        return buildTallyXml(std::move(data.bills), data.context, wish.kind == ReportKind::TallyDays ? TallyMode::Days : TallyMode::Bills, wish.withPurchases);
    const ReportDoc doc = buildReport(wish.kind, std::move(data.bills), data.context, wish.format);
    if (wish.format == ReportFormat::Pdf)
        return buildReportPdf(doc, data.context);
    return buildXlsx(doc.sheets, wish.restaurant.name + QStringLiteral(" · ") + infoOf(wish.kind).title + QStringLiteral(" · ") + data.context.period());
}

}

ReportExporter::ReportExporter(std::shared_ptr<AppDatabase> database, std::shared_ptr<OrdersRepository> orders,
                               std::shared_ptr<RestaurantDataRepository> data, Clock clock, QString site)
    : m_database(std::move(database)), m_orders(std::move(orders)), m_data(std::move(data)), m_clock(std::move(clock)), m_site(std::move(site))
{
}

std::shared_ptr<ReportExporter> ReportExporter::build(Providers &providers)
{
    return std::make_shared<ReportExporter>(providers.get<AppDatabase>(), providers.get<OrdersRepository>(), providers.get<RestaurantDataRepository>(),
                                            *providers.get<Clock>(), providers.get<Env>()->site.host());
}

Task<std::optional<ExportFile>> ReportExporter::make(ExportWish wish, ExportStep step)
{
    // Keeps the exporter alive while this waits, even if the caller holds no pointer to it. The
    // parameters are values for the same reason: a reference could be gone after a co_await.
    const auto self = shared_from_this();
    if (wish.hasBills()) {
        // The day the restaurant is in, which begins at its own hour and not at midnight.
        const int today = businessDay(m_clock.now(), wish.restaurant.dayStartMinutes());
        const auto find = [id = wish.restaurant.id, days = daysIn(wish.range), today](Tx &tx) { return missingDays(tx, id, days, today); };
        const QList<int> missing = co_await m_database->report(find);
        // Adds the total to each report of progress: with 12 days missing, the third is told as 3
        // of 12. The answer of `step` goes back to fetchDays().
        const auto dayStep = [step, toFetch = int(missing.size())](int fetched) { return step(fetched, toFetch); };
        co_await fetchDays(m_orders, wish.restaurant.id, missing, dayStep);
    }
    QStringList notes = co_await fetchExpenses(wish);
    // Nothing is left to fetch here; the call just asks whether somebody still waits.
    if (!step(0, 0))
        co_return std::nullopt;

    // Shared, so that the bills aren't copied on their way to the worker.
    const auto read = [wish](Tx &tx) { return std::make_shared<ExportData>(exportData(tx, wish)); };
    const std::shared_ptr<ExportData> data = co_await m_database->report(read);
    // No bills is an answer only if no day is missing. Otherwise it is reported as an error, so
    // that a failed fetch doesn't look like a period without sales.
    if (wish.hasBills() && savedBillCount(data->bills) == 0) {
        if (!data->context.missing.isEmpty())
            throw NetworkException(data->context.missing.front());   // there may well have been some
        co_return std::nullopt;
    }
    data->context.site = m_site;
    // Added after the check above, which would otherwise take a missing month of expenses for
    // missing bills.
    data->context.missing << notes;
    if (wish.hasPurchases())
        co_await addLedger(data, wish);
    if (!step(0, 0))
        co_return std::nullopt;

    // Uses up the bills on the worker. This coroutine waits meanwhile and reads just the context
    // afterwards.
    const auto write = [wish, data] { return bytesOf(wish, *data); };
    const QByteArray bytes = co_await onWorker(write);
    co_return ExportFile{.name = exportFileName(wish), .bytes = bytes, .notes = data->context.missing};
}

// Expenses of older months come when somebody wants to see them.
Task<QStringList> ReportExporter::fetchExpenses(ExportWish wish)
{
    const auto self = shared_from_this();
    QStringList missing;
    if (!wish.hasExpenses())
        co_return missing;
    // Starts on the first of the month: 20240131 / 100 * 100 + 1 is 20240101. Counted from January
    // 31, the steps would be February 29 and March 29, and a range that ends on March 1 would lose
    // March.
    for (QDate month = dayDate(wish.range.from / 100 * 100 + 1); month <= dayDate(wish.range.to); month = month.addMonths(1)) {
        // Year and month in one number: 202405 for May 2024.
        const int key = month.year() * 100 + month.month();
        // Inside the loop, so a month that fails leaves a note and the next is still tried.
        try {
            if (!co_await m_data->hasExpenseMonth(wish.restaurant.id, key))
                co_await m_data->loadExpenseMonth(wish.restaurant.id, key);
        } catch (const AppException &) {
            missing << "Expenses of " + monthLabel(key) + " could not be fetched.";
        }
    }
    co_return missing;
}

// What is queued here is in no answer of the server yet.
Task<> ReportExporter::addLedger(std::shared_ptr<ExportData> data, ExportWish wish)
{
    const auto self = shared_from_this();
    const qint64 from = dayDate(wish.range.from).startOfDay().toMSecsSinceEpoch();
    ExportContext &context = data->context;
    QList<MoneyTxn> ledger;
    // Without payments the ledger is reset rather than left with the queued entries, which would
    // pass for the whole. The TDS ledger below is less vital: if it fails, the payments stay and a
    // note is added.
    try {
        ledger = co_await ledgerOf(wish.restaurant.id, QStringLiteral("pay"), from);
    } catch (const AppException &) {
        context.supplierLedger.reset();
        context.missing << QStringLiteral("Supplier payments, debit notes and TDS are not in this file: the money ledger could not be loaded (it needs a "
                                          "connection and the Accounts permission).");
        co_return;
    }
    try {
        ledger << co_await ledgerOf(wish.restaurant.id, QStringLiteral("tds"), from);
    } catch (const AppException &) {
        context.missing << QStringLiteral("TDS deposited with the government is not in this file: its ledger could not be loaded.");
    }
    // Needs a ledger in the context, which is there when the data was read for a wish with
    // purchases. An entry that the server has sent by now is known by its id and not added twice.
    for (const MoneyTxn &queued : *context.supplierLedger)
        if (std::ranges::none_of(ledger, [&](const MoneyTxn &txn) { return txn.id == queued.id; }))
            ledger << queued;
    context.supplierLedger = ledger;
}

// The newest first, back to that moment.
Task<QList<MoneyTxn>> ReportExporter::ledgerOf(QString restaurantId, QString accountId, qint64 from)
{
    constexpr int mostPages = 100;
    const auto self = shared_from_this();
    QList<MoneyTxn> ledger;
    // Empty for the first page, then the last entry seen. Its id goes along with its time, as
    // several entries may share a moment.
    std::optional<RestaurantDataRepository::PageEnd> end;
    for (int i = 0; i < mostPages; ++i) {
        const QList<MoneyTxn> page = co_await m_data->txns(restaurantId, accountId, end);
        // Pages are kept whole, so the last one may bring entries from before `from`.
        ledger << page;
        // An entry exactly at `from` doesn't end it, since others of that moment may follow on the
        // next page.
        if (page.isEmpty() || page.back().at < from)
            co_return ledger;
        end = {page.back().at, page.back().id};
    }
    throw UnknownAppException();             // half of it would be worse than none
}
