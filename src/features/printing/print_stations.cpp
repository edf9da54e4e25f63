/*
 * Decides which device prints a slip, and carries slips and station registrations between devices
 * over the restaurant's shared boards. Stations are read from their board into a sorted list,
 * narrowed to the other devices by PrintPlaces, and then matched to kitchen stations to give the
 * routes of a KOT. Sending puts a print job on the board and sets a timer; when that runs out, the
 * job is looked at again and, if need be, somebody is asked about it. A station's own entry can be
 * registered, set aside and brought back, or removed together with its open jobs.
 */
#include "features/printing/print_stations.h"
#include "core/async/async.h"
#include "core/db/key_values.h"
#include "core/db/server_clock.h"
#include "features/orders/boards.h"
#include "features/orders/orders_repository.h"
#include "features/printing/print_station_worker.h"
#include "features/printing/printed_kots.h"
#include "features/printing/printer_store.h"
#include <QTimer>
#include <QUuid>
#include <algorithm>

namespace {

QString preferredKey(const QString &restaurantId)
{
    return "print.to." + restaurantId;
}

QString pausedKey(const QString &restaurantId)
{
    return "print.paused." + restaurantId;
}

PrintStationList stationsOn(const Board &board)
{
    PrintStationList stations;
    for (const auto &document : board) {
        if (const auto station = PrintStation::fromDoc(fromJsonText(document.key()), document.value()))
            stations.append(*station);
    }
    // The id settles the order of equal names, so each read gives the same list. choose() falls
    // back to the first match, so this order also decides who gets a slip when nobody is
    // preferred.
    std::ranges::sort(stations, {}, [](const PrintStation &station) { return std::pair(station.name.toLower(), station.id); });
    return stations;
}

// The preferred one of those that pass, or the first of them.
template <class Test>
const PrintStation *choose(const PrintPlaces &places, Test test)
{
    // The result points into places.others: it holds only while that list lives and stays
    // unchanged.
    const PrintStation *first = nullptr;
    for (const PrintStation &station : places.others) {
        if (!test(station))
            continue;
        if (station.id == places.preferred)
            return &station;
        first = first ? first : &station;
    }
    return first;
}

const PrintStation *namingStation(const PrintPlaces &places, const QString &id)
{
    return choose(places, [&](const PrintStation &station) { return station.names(id); });
}

const PrintStation *allTakingStation(const PrintPlaces &places)
{
    return choose(places, [](const PrintStation &station) { return !station.kitchen; });
}

// No station means this device. The others are gathered into one route for each target, so two
// kitchen stations with the same target share a route instead of making two. The route keeps a
// copy of the station, not the pointer.
void add(KotRoutes &routes, const PrintStation *to, const QString &id)
{
    if (!to) {
        routes.here.insert(id);
        return;
    }
    const auto known = std::ranges::find(routes.routes, *to, &KotRoutes::Route::to);
    if (known == routes.routes.end())
        routes.routes.append({*to, {id}});
    else
        known->kitchen.insert(id);
}

}

std::optional<PrintStation> PrintStation::fromDoc(const QString &id, const Json &value)
{
    const JsonObject &document = membersOf(&value);
    const auto name = textAt(document, "n");
    const JsonArray *kitchen = arrayAt(document, "k");
    if (!name || !kitchen)
        return std::nullopt;
    StationIds ids;
    for (const Json &element : *kitchen)
        ids.insert(anyText(&element));
    // No kitchen set means that the station takes everything, written as "*". An empty list is
    // something else: a set with nothing in it, which allTakingStation() passes over. ["*", "a"]
    // also counts as everything.
    return PrintStation{.id = id, .name = *name, .bills = flagAt(document, "b"), .kitchen = ids.contains("*") ? std::nullopt : std::optional(ids)};
}

JsonObject PrintStation::toDoc(qint64 at) const
{
    JsonArray ids;
    // The reverse of fromDoc(): no set becomes ["*"], while an empty set stays an empty list.
    for (const QString &id : kitchen.value_or(StationIds{"*"}))
        ids.push_back(Json(jsonText(id)));
    return {{"n", jsonText(name)}, {"b", int(bills)}, {"k", std::move(ids)}, {"at", at}};
}

PrintStationList printStationsNow(Tx &tx, const QString &restaurantId)
{
    return stationsOn(boardNow(tx, restaurantId, DocKind::printStation));
}

std::shared_ptr<Live<PrintStationList>> printStationsProvider(Providers &providers, const QString &restaurantId)
{
    return liveBoard(providers, restaurantId, DocKind::printStation, printStationsNow);
}

std::optional<QString> preferredStation(Tx &tx, const QString &restaurantId)
{
    return getValue(tx, preferredKey(restaurantId));
}

void setPreferredStation(Tx &tx, const QString &restaurantId, const std::optional<QString> &stationId)
{
    setValue(tx, preferredKey(restaurantId), stationId);
}

PrintPlaces PrintPlaces::of(Tx &tx, const QString &restaurantId)
{
    PrintPlaces places{
        .printers = storedPrinters(tx, restaurantId),
        .others = printStationsNow(tx, restaurantId),
        .preferred = preferredStation(tx, restaurantId),
    };
    // This device's own printers are in printers already. Were it left among the others, it could
    // choose itself as the place to send to.
    places.others.removeIf([self = installId(tx)](const PrintStation &station) { return station.id == self; });
    return places;
}

const PrintStation *PrintPlaces::billStation() const
{
    return choose(*this, [](const PrintStation &station) { return station.bills; });
}

// For each kitchen station the first that applies wins: who has taken it already, a printer here
// that takes it, another device that names it, a printer here for the rest, another device that
// takes everything, and at last this device. With a printer here for "bar", none for the rest, one
// device naming "grill" and one taking everything, "bar" stays here, "grill" goes to the first
// device and "pizza" to the second.
KotRoutes kotRoutes(const PrintPlaces &places, const QStringList &kitchenStations, const KotTakers &taken)
{
    KotRoutes routes;
    const bool restIsHere = std::ranges::any_of(places.printers, &PrinterConfig::takesTheRest);
    for (const QString &id : kitchenStations) {
        if (const auto taker = taken.find(id); taker != taken.end()) {
            add(routes, &taker->second, id);
            continue;
        }
        const bool isHere = std::ranges::any_of(places.printers, [&](const PrinterConfig &printer) { return printer.takesStation(id); });
        const PrintStation *to = isHere ? nullptr : namingStation(places, id);
        if (!isHere && !to && !restIsHere)
            to = allTakingStation(places);
        add(routes, to, id);
    }
    return routes;
}

// Unlike kotRoutes(), it leaves the printers of this device out of account: a kitchen station ends
// up here only if no other device names it or takes everything.
KotRoutes kotStationsFor(const PrintPlaces &places, const StationIds &kitchenStations)
{
    KotRoutes routes;
    for (const QString &id : kitchenStations) {
        const PrintStation *naming = namingStation(places, id);
        add(routes, naming ? naming : allTakingStation(places), id);
    }
    return routes;
}

std::shared_ptr<PrintStations> PrintStations::build(Providers &providers)
{
    return std::make_shared<PrintStations>(providers.get<SessionDatabase>(), providers.get<OrdersRepository>());
}

Task<> PrintStations::registerStation(QString restaurantId, PrintStation station)
{
    const auto self = shared_from_this();
    const auto [device, at] = co_await m_database->transaction([](Tx &tx) { return std::pair(installId(tx), stampNow(tx)); });
    // The document goes under this device's id, whatever id the given station carries. Registering
    // again therefore replaces the entry with a newer time, as the worker's heartbeat does.
    co_await m_orders->putBoard(restaurantId, DocKind::printStation, device, station.toDoc(at));
}

Task<> PrintStations::unregisterStation(QString restaurantId)
{
    const auto self = shared_from_this();
    const QString device = co_await m_database->transaction(&installId);
    co_await removeStation(restaurantId, device);
}

Task<> PrintStations::pauseStation(QString restaurantId)
{
    const auto self = shared_from_this();
    const auto pause = [](Tx &tx, const QString &restaurantId) {
        const QString device = installId(tx);
        // The entry is kept on this device in the same change that takes it off the board, so
        // resumeStation() can put it back as it was.
        setValue(tx, pausedKey(restaurantId), QString::fromStdString(writeJson(boardDocNow(tx, restaurantId, DocKind::printStation, device))));
        return queueOrderChange(tx, restaurantId, {.kind = DocKind::printStation, .op = QStringLiteral("del"), .docId = device});
    };
    co_await m_orders->change(restaurantId, pause);
}

Task<> PrintStations::resumeStation(QString restaurantId)
{
    const auto self = shared_from_this();
    const auto read = [=](Tx &tx) {
        return PrintStation::fromDoc(installId(tx), parseJsonObject(getValue(tx, pausedKey(restaurantId)).value_or(QString()).toStdString()));
    };
    const std::optional<PrintStation> paused = co_await m_database->transaction(read);
    if (!paused)
        co_return;
    co_await registerStation(restaurantId, *paused);
    // Cleared only after registering: if that throws, the entry is still there for the next
    // attempt.
    co_await m_database->transaction([=](Tx &tx) { setValue(tx, pausedKey(restaurantId), std::nullopt); });
}

Task<> PrintStations::removeStation(QString restaurantId, QString stationId)
{
    const auto self = shared_from_this();
    const auto remove = [](Tx &tx, const QString &restaurantId, const QString &stationId) {
        // Its open jobs go in the same change as the station, so none stays behind addressed to a
        // device that no longer prints.
        for (const PrintJob &job : openJobs(tx, restaurantId, stationId))
            queueOrderChange(tx, restaurantId, {.kind = DocKind::printJob, .op = QStringLiteral("del"), .docId = job.id});
        return queueOrderChange(tx, restaurantId, {.kind = DocKind::printStation, .op = QStringLiteral("del"), .docId = stationId});
    };
    co_await m_orders->change(restaurantId, remove, stationId);
}

Task<QString> PrintStations::send(QString restaurantId, PrintStation to, PrintJobType type, JsonObject payload, QString by)
{
    const auto self = shared_from_this();
    constexpr int longestName = 60;
    const QString id = QUuid::createUuid().toString(QUuid::WithoutBraces);
    const auto sender = by.isEmpty() ? std::nullopt : std::optional(by.left(longestName));
    const qint64 now = co_await m_database->transaction(&stampNow);
    const PrintJob job{.id = id, .type = type, .to = to.id, .at = now, .by = sender, .payload = std::move(payload)};
    co_await m_orders->putBoard(restaurantId, DocKind::printJob, id, job.toDoc());
    // The caller gets the id without waiting for paper. The timer is bound to this object and does
    // nothing once it is gone.
    QTimer::singleShot(printsWithin, this, [this, restaurantId, id] { launch("Nobody knows whether a slip has printed", lookAfter(restaurantId, id)); });
    co_return id;
}

Task<> PrintStations::lookAfter(QString restaurantId, QString jobId)
{
    const auto self = shared_from_this();
    const auto toDo = [=](bool isHeard) {
        return [=](Tx &tx) { return inPlaceOf(tx, restaurantId, jobId, isHeard); };
    };
    // Asked first as if the station had been heard, which spares the wait for the account when
    // there is nothing to say.
    if ((co_await m_database->transaction(toDo(true))).isEmpty())
        co_return;
    const bool isHeard = co_await m_orders->leaves(restaurantId);        // else it may have printed, and this device doesn't hear of it
    // Read afresh, since the job may have printed during the wait.
    const QString message = co_await m_database->transaction(toDo(isHeard));
    // A job that askInstead() has already taken up is not asked about twice.
    if (!message.isEmpty() && !m_asked.contains(jobId))
        co_await askInstead(restaurantId, message, {jobId});
}

Task<> PrintStations::askInstead(QString restaurantId, QString message, QStringList jobs)
{
    const auto self = shared_from_this();
    // The first job's id stands for the whole question, so that it can be withdrawn later; without
    // jobs the message itself does.
    const QString about = jobs.value(0, message);
    for (const QString &job : jobs) {
        // Noted before the awaits below, so a lookAfter() that resumes meanwhile finds it.
        m_asked << job;
        const qint64 now = co_await m_database->transaction(&stampNow);
        co_await m_orders->putBoard(restaurantId, DocKind::printJob, toldKey(job), {{"at", now}});
    }
    emit asked(about, message);
    if (jobs.isEmpty())
        co_return;
    const Topics topics{docsTopic(restaurantId, DocKind::printJob), outboxTopic(restaurantId, DocKind::printJob), ordersOverlay().topic(restaurantId)};
    const auto doesWait = [=](Tx &tx) {
        const auto now = [&](const QString &job) { return PrintJob::fromDoc(job, boardDocNow(tx, restaurantId, DocKind::printJob, job)).value_or(PrintJob()); };
        // One unprinted job is enough to keep the question open, and a job that can't be read
        // counts as unprinted.
        return std::ranges::any_of(jobs, [&](const QString &job) { return !now(job).printedAt; });
    };
    const auto waits = m_database->watch(topics, doesWait);
    m_waiting[about] = waits;
    // The handler holds a plain pointer, as a shared one would make the watch keep itself alive;
    // m_waiting owns it.
    connect(waits.get(), &LiveBase::changed, this, [this, about, waits = waits.get()] {
        if (waits->valueOr(true))
            return;
        // An empty message under the same key tells listeners that the question is settled.
        emit asked(about, {});
        // Erased on the next turn of the event loop, because this handler runs inside a signal of
        // the very object that would be destroyed.
        QTimer::singleShot(0, this, [this, about] { m_waiting.erase(about); });
    });
}

#include "moc_print_stations.cpp"
