#include "features/printing/print_station_worker.h"
#include "core/async/async.h"
#include "core/db/key_values.h"
#include "core/minutes.h"
#include "features/data/restaurant_data_repository.h"
#include "features/menu/menu_models.h"
#include "features/orders/bill_documents.h"
#include "features/orders/boards.h"
#include "features/orders/orders_repository.h"
#include "features/printing/bill_extras.h"
#include "features/auth/session_controller.h"
#include "features/printing/station_split.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"
#include "features/tables/table_texts.h"
#include <algorithm>
#include <span>

using namespace std::chrono_literals;

namespace {

constexpr qint64 longestMemory = 26 * 3'600'000;   // milliseconds

QString doneKey(const QString &restaurantId)
{
    return "pj.done." + restaurantId;
}

JsonObject doneJobs(Tx &tx, const QString &restaurantId)
{
    return parseJsonObject(getValue(tx, doneKey(restaurantId)).value_or(QString()).toStdString());
}

// None yet while the menu is on its way to somebody who has just signed in: it says what prints where.
std::optional<PrintStation> ownStation(Tx &tx, const QString &restaurantId)
{
    if (!getDoc(tx, restaurantId, "menu", "menu"))
        return std::nullopt;
    const auto all = printStationsNow(tx, restaurantId);
    const auto own = std::ranges::find(all, installId(tx), &PrintStation::id);
    return own == all.end() ? std::nullopt : std::optional(*own);
}

// Of two KOTs with one number each has an order of its own, unless that has ended.
bool areOfOneSlip(const PrintJob &job, const PrintJob &other)
{
    const qint64 order = job.kot ? job.kot->order : 0, otherOrder = other.kot ? other.kot->order : 0;
    return job.label() == other.label() && (!order || !otherOrder || order == otherOrder);
}

// Of what somebody wants again, while it still waits: less what earlier jobs bring anyway. What they cancel or change is news each time.
PrintJob withoutWaiting(PrintJob job, std::span<const PrintJob> earlier)
{
    if (!job.isWantedAgain())
        return job;
    if (!job.kot) {
        if (std::ranges::any_of(earlier, [&job](const PrintJob &other) { return other.isLate && areOfOneSlip(other, job); }))
            job.payload.clear();             // that one prints the bill as it is by now
        return job;
    }
    QList<BillLine> waiting;
    for (const PrintJob &other : earlier)
        if (other.kot && !other.kot->cancelled && other.tableId == job.tableId && other.kot->no == job.kot->no)
            waiting += other.notOnPaper().lines;
    job.kot->lines.removeIf([&waiting](const BillLine &line) { return std::ranges::any_of(waiting, [&line](const BillLine &other) { return other.sameItemAs(line); }); });
    return job;
}

// They may have moved while their KOT waited: its slip says where they sit.
void followGuests(QList<PrintJob> &jobs, const TableStates &tables, const Floor &floor)
{
    for (PrintJob &job : jobs) {
        if (!job.kot)
            continue;
        const QString table = tableOfKot(tables, job.tableId.value_or(QString()), job.kot->no, job.kot->order);
        if (job.tableId)
            job.tableId = table;
        if (const RunOrder *order = orderAt(table, tables); job.kot->table && order && order->kotNos().contains(job.kot->no))
            job.kot->table = tableTitle(floor, table, *order);
    }
}

// It has waited, and the guests may have ordered more or paid by now. Nothing: it was cancelled.
std::optional<BillSlip> billByNow(Tx &tx, const Env &env, const Restaurant &restaurant, const BillSlip &sent, bool isOnline)
{
    const auto now = storedBill(tx, restaurant.id, sent.bill.id);
    if (!now)
        return sent;
    if (now->status == BillStatus::Voided && sent.bill.status != BillStatus::Voided)
        return std::nullopt;
    return billSlipOf(tx, env, restaurant, *now, {.reprint = sent.reprint, .online = isOnline});
}

// By now the kitchen may have heard of it from whoever sent it.
void markLate(KotSlip &kot)
{
    kot.update = kot.update.value_or(KotUpdate());
    kot.update->heading = kot.update->heading.value_or(QStringLiteral("LATE"));
    kot.update->details << QStringLiteral("Perhaps told already");
}

}

QString stationStatusText(const StationStatus &status)
{
    if (status.error)
        return *status.error;
    return status.waiting < 1 ? QStringLiteral("Ready. Keep Tillora open on this device.") : QString::number(status.waiting) + " waiting to print";
}

QList<PrintJob> openJobs(Tx &tx, const QString &restaurantId, const std::optional<QString> &stationId)
{
    const QString self = stationId ? *stationId : installId(tx);
    const JsonObject done = doneJobs(tx, restaurantId);
    QList<PrintJob> jobs = printJobs(tx, restaurantId);
    jobs.removeIf([&](const PrintJob &job) { return job.to != self || job.printedAt || done.contains(jsonText(job.id)); });
    return jobs;
}

void rememberJob(Tx &tx, const QString &restaurantId, const QString &jobId)
{
    const qint64 now = tx.clock().milliseconds();
    JsonObject kept;
    for (const auto &job : doneJobs(tx, restaurantId)) {
        if (const auto at = wholeOf(job.value()); at && now - *at <= longestMemory)
            kept[job.key()] = *at;
    }
    kept[jsonText(jobId)] = now;
    setValue(tx, doneKey(restaurantId), QString::fromStdString(writeJson(kept)));
}

std::shared_ptr<PrintStationWorker> PrintStationWorker::build(Providers &providers)
{
    return std::make_shared<PrintStationWorker>(providers);
}

PrintStationWorker::PrintStationWorker(Providers &providers)
    : m_database(providers.get<SessionDatabase>()), m_orders(providers.get<OrdersRepository>()),
      m_data(providers.get<RestaurantDataRepository>()), m_stations(providers.get<PrintStations>()),
      m_service(providers.get<PrintService>()), m_session(providers.get<SessionController>()), m_duties(providers.get<Duties>()), m_env(*providers.get<Env>()), m_clock(*providers.get<Clock>())
{
    m_retry.setSingleShot(true);
    m_retry.setInterval(30s);
    connect(&m_retry, &QTimer::timeout, this, [this] { launch("Print station", work()); });
    connect(providers.get<Minutes>().get(), &Minutes::passed, this, [this] {
        if (m_jobs)
            followJobs();                    // some are too old by now
    });
    m_heartbeat.setInterval(10min);
    connect(&m_heartbeat, &QTimer::timeout, this, [this] { launch("The print station could not tell that it is there", announce()); });
}

void PrintStationWorker::attach(const Restaurant &restaurant)
{
    const bool isSame = m_restaurant && m_restaurant->id == restaurant.id;
    m_restaurant = restaurant;
    if (isSame)
        return;
    close();
    const QString id = restaurant.id;
    const auto own = [id](Tx &tx) { return ownStation(tx, id); };
    m_station = m_database->watch({docsTopic(id, "menu"), docsTopic(id, DocKind::printStation), outboxTopic(id), ordersOverlay().topic(id)}, own);
    connect(m_station.get(), &LiveBase::changed, this, &PrintStationWorker::follow);
    launch("The print station is still off", m_stations->resumeStation(id));
}

void PrintStationWorker::close()
{
    m_station.reset();
    m_jobs.reset();
    m_printed.reset();
    m_retry.stop();
    m_heartbeat.stop();
    m_error.reset();
    show();
}

// Only a print station reads the jobs: there can be many.
void PrintStationWorker::follow()
{
    const bool isStation = station().has_value();
    if (isStation && !m_jobs) {
        followJobs();
        followPrinted();
        m_heartbeat.start();
    } else if (!isStation) {
        m_jobs.reset();
        m_printed.reset();
        m_heartbeat.stop();
    }
    show();
}

void PrintStationWorker::followJobs()
{
    const QString id = m_restaurant->id;
    const Topics topics{docsTopic(id, DocKind::printJob), ordersOverlay().topic(id), keyValueTopic(doneKey(id))};
    m_jobs = m_database->watch(topics, [id](Tx &tx) { return openJobs(tx, id); });
    connect(m_jobs.get(), &LiveBase::changed, this, [this] {
        show();
        launch("Print station", work());
    });
}

// Other devices may print some of a KOT, and whoever sent it may be gone.
void PrintStationWorker::followPrinted()
{
    const QString id = m_restaurant->id;
    const Topics topics{docsTopic(id, DocKind::printJob), outboxTopic(id, DocKind::printJob), docsTopic(id, DocKind::tableOrder), outboxTopic(id, DocKind::tableOrder), ordersOverlay().topic(id)};
    m_printed = m_database->watch(topics, [id](Tx &tx) { return printedKotsToTell(tx, id); });
    connect(m_printed.get(), &LiveBase::changed, this, [this, id] {
        QList<PrintedKot> news = m_printed->valueOr({});
        news.removeIf([this](const PrintedKot &kot) { return m_told.contains(kot); });       // whatever the account says to it
        if (news.isEmpty())
            return;
        m_told += news;
        launch("The table doesn't know that its KOT is printed", tellTables(id, news));
    });
}

Task<> PrintStationWorker::tellTables(QString restaurantId, QList<PrintedKot> kots)
{
    const auto self = shared_from_this();
    co_await m_orders->change(restaurantId, ::tellTables, kots, m_session->actor());
}

std::optional<PrintStation> PrintStationWorker::station() const
{
    return m_station ? m_station->valueOr({}) : std::nullopt;
}

void PrintStationWorker::show()
{
    const bool isActive = station().has_value(), isReading = m_jobs && !m_jobs->isReady();
    const StationStatus status{
        .active = isActive,
        .waiting = !isActive || !m_jobs ? 0 : isReading ? m_status.waiting : int(m_jobs->valueOr({}).size()),
        .error = isActive ? m_error : std::nullopt,
    };
    m_duties->set(Duty::Printing, isActive);
    if (std::exchange(m_status, status) != status)
        emit changed();
}

Task<> PrintStationWorker::announce()
{
    const auto self = shared_from_this();
    if (const auto own = station())
        co_await m_stations->registerStation(m_restaurant->id, *own);
}

// One pass over the open jobs at a time. What comes meanwhile gets another one.
Task<> PrintStationWorker::work()
{
    const auto self = shared_from_this();
    m_hasMore = true;
    if (std::exchange(m_isWorking, true))
        co_return;
    while (std::exchange(m_hasMore, false) && station()) {
        m_retry.stop();
        std::exception_ptr failure;
        try {
            co_await printAll(*m_restaurant);
        } catch (const SessionOver &) {
            break;
        } catch (...) {
            failure = std::current_exception();
        }
        if (failure) {
            m_error = messageOf(failure);
            m_retry.start();
        }
        show();
    }
    m_isWorking = false;
}

// What is for printers that print comes first. Those that have failed are tried again after it, each with its oldest slip.
Task<> PrintStationWorker::printAll(Restaurant restaurant)
{
    const auto self = shared_from_this();
    std::optional<QString> problem;
    if (const QSet<QString> failed = m_failed; !failed.isEmpty()) {
        problem = (co_await printOpen(restaurant)).problem;
        m_failed -= failed;
    }
    const Pass pass = co_await printOpen(restaurant);
    if (!isWorkingIn(restaurant))
        co_return;
    if (pass.problem || pass.left.isEmpty())
        m_error = pass.problem;
    else if (problem)
        m_error = problem;                   // of one that was left alone this time
    if (!pass.left.isEmpty())
        m_retry.start();
}

// A printer that fails gets no more of them, so that what is cancelled of a KOT comes after it there.
Task<PrintStationWorker::Pass> PrintStationWorker::printOpen(Restaurant restaurant)
{
    const auto self = shared_from_this();
    const auto read = [id = restaurant.id](Tx &tx) {
        QList<PrintJob> jobs = openJobs(tx, id);
        if (!jobs.isEmpty())
            followGuests(jobs, runningTables(tx, id), floorNow(tx, id));
        return jobs;
    };
    const QList<PrintJob> jobs = co_await m_database->transaction(read);
    Pass pass;
    for (qsizetype i = 0; i < jobs.size(); ++i) {
        if (!isWorkingIn(restaurant)) {
            m_hasMore = true;   // for the restaurant that is worked in now
            break;
        }
        const PrintJob job = withoutWaiting(jobs[i], std::span(jobs).first(size_t(i)));
        const auto isBroughtBy = [&job = jobs[i]](const PrintJob &earlier) { return job.isWantedAgain() && areOfOneSlip(earlier, job); };
        const Outcome outcome = std::ranges::any_of(pass.left, isBroughtBy) ? Outcome{.printed = false} : co_await print(restaurant, job);
        if (outcome.printed || outcome.missing)
            co_await tellPrinted(restaurant.id, job, outcome.missing);
        if (!outcome.printed)
            pass.left << job;
        if (outcome.problem)
            pass.problem = outcome.problem;
    }
    co_return pass;
}

bool PrintStationWorker::isWorkingIn(const Restaurant &restaurant) const
{
    return station() && m_restaurant->id == restaurant.id;
}

// What can't be read counts as printed: it would be no better the next time.
Task<PrintStationWorker::Outcome> PrintStationWorker::print(Restaurant restaurant, PrintJob job)
{
    const auto self = shared_from_this();
    const auto outcomeOf = [&job](const PrintReport &report, bool isWhole) {
        const QString from = job.by ? " from " + *job.by : QString(), problems = report.problems.join(' ');
        return Outcome{.printed = isWhole, .problem = problems.isEmpty() ? std::nullopt : std::optional(job.label() + from + ": " + problems)};
    };
    if (job.type == PrintJobType::Bill) {
        const auto read = [env = m_env, isOnline = m_orders->isOnline(), restaurant, sent = billFromPayload(job.payload), isLate = job.isLate](Tx &tx) {
            return sent && isLate ? billByNow(tx, env, restaurant, *sent, isOnline) : sent;
        };
        const std::optional<BillSlip> bill = co_await m_database->transaction(read);
        if (!bill)
            co_return Outcome();
        const PrintReport report = co_await m_service->bill(restaurant, *bill, m_failed);
        m_failed += report.failed;
        co_return outcomeOf(report, report.printed > 0);
    }
    if (!job.kot || job.kot->lines.isEmpty())
        co_return Outcome();
    co_await learnDishes(restaurant.id, job.kot->lines);
    const auto read = [id = restaurant.id, job](Tx &tx) mutable {
        if (job.kot->reprint)
            markPrintedAgain(*job.kot, linesOnPaper(tx, id, job.tableId, *job.kot));
        if (job.isLate)
            markLate(*job.kot);
        return std::pair(menuToSplitBy(tx, id), stillToTell(tx, id, job));
    };
    const auto [menu, wanted] = co_await m_database->transaction(read);
    if (wanted.lines.isEmpty() && !wanted.master)
        co_return Outcome();
    const KotReport report = co_await m_service->kot(restaurant, menu, wanted, m_failed);
    m_failed += report.failed;
    Outcome outcome = outcomeOf(report, report.isWhole());
    if (!outcome.printed && report.printed > 0)
        outcome.missing = report.missing;
    co_return outcome;
}

// One that was made for this very KOT prints where its menu says. Without the account that can't be heard.
Task<> PrintStationWorker::learnDishes(QString restaurantId, QList<BillLine> lines)
{
    const auto self = shared_from_this();
    const QStringList unknown = co_await m_database->transaction([=](Tx &tx) { return unknownDishes(lines, menuToSplitBy(tx, restaurantId)); });
    try {
        if (!unknown.isEmpty())
            co_await endsWithin(RestaurantDataRepository::newDishWithin, m_data->fetchDishes(restaurantId, unknown));
    } catch (const AppException &) {
    }
}

// In one go: a KOT that is on paper, but not on the board as such, would be cooked again by who asks for it once more. What is missing is tried
// again, also after a restart.
Task<> PrintStationWorker::tellPrinted(QString restaurantId, PrintJob job, std::optional<KotPrint> missing)
{
    const auto self = shared_from_this();
    if (missing) {
        job.needsMaster = missing->master;
        job.missing.emplace();
        for (const BillLine &line : missing->lines)
            *job.missing << line.id;
    } else {
        job.printedAt = m_clock.milliseconds();
        job.printedBy = station() ? std::optional(station()->name) : std::nullopt;
    }
    const auto note = [](Tx &tx, const QString &restaurantId, const PrintJob &job) {
        if (job.printedAt)
            rememberJob(tx, restaurantId, job.id);
        return queueOrderChange(tx, restaurantId, {.kind = DocKind::printJob, .op = QStringLiteral("put"), .docId = job.id, .details = {{"data", job.toDoc()}}});
    };
    co_await m_orders->change(restaurantId, note, job);
}

#include "moc_print_station_worker.cpp"
