/*
 * Turns bills, KOTs, tickets and token slips into print work. Bills, tickets and this device's
 * share of a KOT become PaperJobs that runPrint carries through; token slips go straight to the
 * print service. A KOT is read together with its menu and places in one transaction, split by
 * station and routed: other devices' parts go out through sendKotParts while a KotJob prints the
 * lines that stay here. KotJob keeps what was wanted beside what is still missing, so a retry
 * covers only the rest and the table learns what has been printed.
 */
#include "features/printing/print_actions.h"
#include "core/async/async.h"
#include "core/db/key_values.h"
#include "core/db/server_clock.h"
#include "core/money/money.h"
#include "features/menu/menu_models.h"
#include "features/kitchen/kitchen_status.h"
#include "features/orders/bill_documents.h"
#include "features/orders/orders_repository.h"
#include "features/printing/bill_extras.h"
#include "features/printing/printed_kots.h"
#include "features/auth/session_controller.h"
#include "features/printing/station_split.h"
#include "features/staff/team.h"
#include "features/tables/running_tables.h"
#include "features/tables/table_progress.h"
#include "platform/connectivity.h"
#include <QUuid>
#include <algorithm>

namespace {

using Services = PrintActions::Services;

// Only a first print offers to save without printing; a reprint has nothing left to save, so its
// question gets no such text.
std::optional<QString> dismissOf(PrintActions::Kind kind)
{
    return kind == PrintActions::FirstPrint ? std::optional(QStringLiteral("Save without printing")) : std::nullopt;
}

QStringList stationIdsOf(const QList<StationLines> &groups)
{
    QStringList ids;
    for (const StationLines &group : groups)
        ids << group.station.id;
    return ids;
}

// Keeps the order of the groups. Stations that are not asked for are skipped, so the result may be
// empty.
QList<BillLine> linesFor(const QList<StationLines> &groups, const StationIds &stations)
{
    QList<BillLine> lines;
    for (const StationLines &group : groups) {
        if (stations.contains(group.station.id))
            lines += group.lines;
    }
    return lines;
}

QString namesOf(const KotRoutes &routes)
{
    QStringList names;
    for (const KotRoutes::Route &route : routes.routes)
        names << route.to.name;
    return names.join(QStringLiteral(" and "));
}

Task<QString> sendKotPart(Services services, QString restaurantId, KotSlip kot, std::optional<QString> tableId, KotRoutes::Route route, QList<StationLines> groups)
{
    const QList<BillLine> lines = linesFor(groups, route.kitchen);
    // A part is marked when it holds fewer lines than the slip it came from: 2 of 5 dishes make it
    // a part. A mark that was already set stays, even if this route takes all the lines. The slip
    // is a copy, so one route's cut doesn't reach the next.
    kot.isPart |= lines.size() < kot.lines.size();
    kot.lines = lines;
    co_return co_await services.stations->send(restaurantId, route.to, PrintJobType::Kot, kotJobPayload(kot, tableId), services.session->actor().name);
}

// To the devices that print them: this one, too, where others send it theirs. Tells whether each has its part.
Task<bool> sendKotParts(Services services, QString restaurantId, KotSlip kot, std::optional<QString> tableId, KotRoutes routes, PrintStationList others,
                        QList<StationLines> groups, std::shared_ptr<PrintHost> host)
{
    KotRoutes unsent;
    QList<BillLine> sent;                    // to others
    QStringList jobs;
    // Each route is tried on its own, so one that fails doesn't hold back the others; it is
    // collected for a single message at the end. A route to this very device counts as sent but
    // stays out of jobs and sent, as it needs no connection.
    for (const KotRoutes::Route &route : routes.routes) {
        try {
            const QString job = co_await sendKotPart(services, restaurantId, kot, tableId, route, groups);
            if (!others.contains(route.to))
                continue;
            jobs << job;
            sent += linesFor(groups, route.kitchen);
        } catch (const std::exception &) {
            unsent.routes << route;
        }
    }
    if (host && !unsent.routes.isEmpty())
        host->tellProblem("Could not send KOT #" + QString::number(kot.no) + " to " + namesOf(unsent) + ". Reprint it from the table.");
    // Queued is not yet gone: leaves tells whether the parts got off this device. It isn't asked
    // when nothing went to others. If they didn't get off, a person is asked to tell the kitchen,
    // with the job ids so that the request belongs to them.
    const bool hasLeft = sent.isEmpty() || co_await services.orders->leaves(restaurantId);
    if (!hasLeft)
        co_await services.stations->askInstead(restaurantId, "No connection. " + tellKitchen(kot, sent), jobs);
    co_return hasLeft && unsent.routes.isEmpty();
}

// What a bill needs to know before it can be printed.
struct BillPlace {
    BillSlip slip;
    JsonObject stored;
    PrintPlaces places;

    static BillPlace of(Tx &tx, const Env &env, const Restaurant &restaurant, const Bill &bill, const BillMoment &moment)
    {
        return {billSlipOf(tx, env, restaurant, bill, moment), billData(tx, restaurant.id, bill.id), PrintPlaces::of(tx, restaurant.id)};
    }
};

class BillJob : public PaperJob {
public:
    BillJob(Services services, Restaurant restaurant, BillPlace place, PrintActions::Kind kind)
        : PaperJob(restaurant.id), m_services(std::move(services)), m_restaurant(std::move(restaurant)), m_place(std::move(place)), m_kind(kind)
    {
    }

    QString what() const override { return m_kind == PrintActions::Reprint ? QStringLiteral("reprint the bill") : QStringLiteral("print the bill"); }
    QString label() const override { return "Bill " + m_place.slip.bill.number; }
    std::optional<QString> dismiss() const override { return dismissOf(m_kind); }
    Task<PrintReport> print() override { co_return co_await m_services.printing->bill(m_restaurant, m_place.slip); }

    QString takers() const override
    {
        const PrintStation *station = m_place.places.billStation();
        return station ? station->name : QString();
    }
    Task<> handOver() override
    {
        // Needs a bill station, as the pointer isn't checked. runPrint hands over only where
        // takers named one, and both read the same places, which don't change during the job.
        const JsonObject payload = billJobPayload(m_place.slip, m_place.stored);
        m_sent = co_await m_services.stations->send(m_restaurant.id, *m_place.places.billStation(), PrintJobType::Bill, payload, m_services.session->actor().name);
    }
    Task<> askInstead(QString message) override { co_await m_services.stations->askInstead(m_restaurant.id, message, {m_sent}); }
    Task<bool> leaves() override { co_return co_await m_services.orders->leaves(m_restaurant.id); }

private:
    const Services m_services;
    const Restaurant m_restaurant;
    BillPlace m_place;
    const PrintActions::Kind m_kind;
    // Set by handOver and used by askInstead, which runPrint calls for a bill only after handing
    // over.
    QString m_sent;                          // the job
};

// A kitchen's screen has a sign-in of its own.
bool hasKitchenScreen(Tx &tx, const QString &restaurantId)
{
    return std::ranges::any_of(storedTeam(tx, restaurantId), [](const TeamMember &member) { return member.role == u"kitchen"; });
}

struct KotPlace {
    Menu menu;
    PrintPlaces places;
    bool hasScreen = false;

    static KotPlace of(Tx &tx, const QString &restaurantId)
    {
        return {menuToSplitBy(tx, restaurantId), PrintPlaces::of(tx, restaurantId), hasKitchenScreen(tx, restaurantId)};
    }
};

// What the guests of its table want of every dish, such as no nuts.
KotSlip withTable(Tx &tx, const QString &restaurantId, const QString &tableId, KotSlip kot)
{
    const TableStates tables = runningTables(tx, restaurantId);
    // Without an order at the table the slip stays as it came: its own order number and note, and
    // all its lines.
    const RunOrder *order = orderAt(tableId, tables);
    kot.order = order ? order->no : kot.order;
    if (order && !kot.cancelled)
        kot.orderNote = joinedNotes(kot.orderNote, order->note);
    // A reprint or a change must not ask for dishes the order no longer needs, so the lines are
    // cut to what is still to make. A new KOT keeps all of its lines.
    if ((kot.reprint || kot.isChanged()) && order)           // of a printed bill something may have been taken off
        kot.lines = stillToMake(tx, restaurantId, *order, kot.lines);
    return kot;
}

// Holds the milliseconds at which somebody declined a KOT printer, kept for each restaurant.
// KotJob writes it in printerDeclined and reads it in withoutPrinter.
QString declinedKey(const QString &restaurantId)
{
    return "printers.none-for-kots." + restaurantId;
}

// Others print the rest where it isn't all.
Task<> tellPrinted(Services services, QString restaurantId, QString tableId, KotSlip kot, bool isAll)
{
    const auto tell = [=](Tx &tx, const QString &id, const Actor &actor) {
        if (isAll)
            return tellTables(tx, id, {{tableId, kot.order, kot.no}}, actor);
        // For a part, this device records a print job to itself that is already printed and holds
        // just those lines. It is queued before printedKotsToTell runs in the same transaction, so
        // that the choice of what to tell the tables can take it into account.
        const PrintJob part{.id = QUuid::createUuid().toString(QUuid::WithoutBraces), .to = installId(tx), .at = stampNow(tx),
                            .payload = kotJobPayload(kot, tableId), .printedAt = tx.clock().milliseconds()};
        queueOrderChange(tx, id, {.kind = DocKind::printJob, .op = QStringLiteral("put"), .docId = part.id, .details = {{"data", part.toDoc()}}});
        return tellTables(tx, id, printedKotsToTell(tx, id), actor);
    };
    co_await services.orders->change(restaurantId, tell, services.session->actor());
}

// What this device prints of a KOT; less with each try.
class KotJob : public PaperJob {
public:
    KotJob(Services services, Restaurant restaurant, KotPlace place, KotPrint wanted, std::optional<QString> tableId, PrintActions::Kind kind)
        : PaperJob(restaurant.id), m_services(std::move(services)), m_restaurant(std::move(restaurant)), m_place(std::move(place)),
          m_tableId(std::move(tableId)), m_kind(kind), m_wanted(wanted), m_missing(std::move(wanted))
    {
    }

    QString what() const override { return "send " + label() + " to the kitchen"; }
    QString label() const override { return "KOT #" + QString::number(m_missing.kot.no); }
    PrinterRole role() const override { return PrinterRole::Kot; }
    std::optional<QString> dismiss() const override { return dismissOf(m_kind); }

    // Nobody wants to be asked again with each KOT of an evening, or for paper that the kitchen reads on its screen.
    Task<NoPrinter> withoutPrinter() override
    {
        constexpr qint64 evening = 12 * 3'600'000;
        const auto isDeclined = [id = restaurantId(), now = m_services.clock.milliseconds()](Tx &tx) {
            const auto declined = getValue(tx, declinedKey(id));
            // The difference counts in both directions, so a clock that was set back doesn't
            // silence the question for longer than the limit. Declined at 18:00, a KOT at 23:00 is
            // 5 hours later and only says what to do; one at 07:00 is 13 hours later and asks
            // again.
            return declined && std::abs(now - declined->toLongLong()) < evening;
        };
        // The order of these checks matters. Somebody who wants a reprint is asked even if a
        // screen exists or a printer was declined earlier. A kitchen screen comes next, and only
        // then the remembered refusal.
        if (m_kind == PrintActions::Reprint)
            co_return NoPrinter::Ask;
        if (m_place.hasScreen && !m_missing.kot.ofSavedCart)        // which doesn't say what has changed on it
            co_return isChange() ? NoPrinter::Say : NoPrinter::Elsewhere;
        co_return co_await m_services.database->transaction(isDeclined) ? NoPrinter::Say : NoPrinter::Ask;
    }
    QString toSay() const override { return m_kind == PrintActions::Reprint ? QString() : tellKitchen(m_missing.kot, m_missing.lines); }
    Task<> askInstead(QString message) override { co_await m_services.stations->askInstead(m_restaurant.id, message, m_sent); }
    // A moved KOT doesn't count as a change, unless it is cancelled, as the kitchen goes on making
    // the same dishes.
    bool isChange() const override { return m_missing.kot.cancelled || (m_missing.kot.isChanged() && !m_missing.kot.isMoved()); }
    Task<bool> leaves() override { co_return co_await m_services.orders->leaves(m_restaurant.id); }
    Task<> printerDeclined() override
    {
        const auto remember = [id = restaurantId(), now = m_services.clock.milliseconds()](Tx &tx) { setValue(tx, declinedKey(id), QString::number(now)); };
        co_await m_services.database->transaction(remember);
    }

    bool canPrint(const Printers &printers) const override
    {
        const QStringList stations = stationIdsOf(groups());
        // One station with a printer is enough to start. The master copy can be reason enough,
        // too; its printer is chosen by the number of stations in the whole KOT, not just in the
        // lines still missing here.
        return std::ranges::any_of(stations, [&](const QString &id) { return kotPrinterFor(printers, id); })
            || (m_missing.master && masterKotFor(printers, splitByStation(m_missing.kot.lines, m_place.menu).size()));
    }

    Task<PrintReport> print() override
    {
        // Has to come first, so that a dish cancelled while the question was open isn't printed at
        // the next try. If that empties the slip, the report has no problems and runPrint counts
        // the job as done.
        co_await leaveOutCancelled();
        if (m_missing.kot.lines.isEmpty())
            co_return PrintReport();
        const KotReport report = co_await m_services.printing->kot(m_restaurant, m_place.menu, m_missing);
        // The service returns what didn't make it to paper, and the next try prints only that.
        // With 3 dishes for two printers, where the one with 2 of them works, the second try holds
        // just the third dish. notePrinted relies on this and must come after it.
        m_missing = report.missing;
        if (report.printed > 0)
            notePrinted();
        co_return report;
    }

    QString takers() const override
    {
        const KotRoutes routes = others();
        // All or nothing: if even one station has to stay here, nobody is named and no hand-over
        // is offered.
        return routes.here.empty() ? namesOf(routes) : QString();
    }
    Task<> handOver() override
    {
        co_await leaveOutCancelled();
        const KotRoutes routes = others();
        // The ids are collected one by one, so askInstead gets them all. The lines handed over
        // stay in m_missing, which keeps notePrinted from reporting them as printed here.
        for (const KotRoutes::Route &route : routes.routes)
            m_sent << co_await sendKotPart(m_services, m_restaurant.id, m_missing.kot, m_tableId, route, groups());
        notePrinted();
    }

private:
    // Somebody may have been asked for long what to do about the printer.
    Task<> leaveOutCancelled()
    {
        // A cancellation slip is itself the news of what was cancelled and must not be emptied by
        // it.
        if (m_missing.kot.cancelled)
            co_return;
        // Starts from m_wanted at each try, because m_since belongs to that state: cancellations
        // since then are applied to the full lines, not a second time to lines an earlier try has
        // reduced. What is already on paper is then taken out by id, and the master copy stays
        // missing only if it still was.
        const auto leaveOut = [since = m_since, id = restaurantId(), kot = m_wanted](Tx &tx) { return withoutCancelled(tx, id, kot, since); };
        KotPrint left = co_await m_services.database->transaction(leaveOut);
        left.lines.removeIf([this](const BillLine &line) { return !isMissing(line); });
        left.master = m_missing.master;
        m_missing = left;
    }
    bool isMissing(const BillLine &line) const { return std::ranges::find(m_missing.lines, line.id, &BillLine::id) != m_missing.lines.end(); }
    void notePrinted() const
    {
        KotSlip here = m_wanted.kot;
        here.lines = m_wanted.lines;
        // Whatever was wanted here and is no longer missing counts as printed. Slips without a
        // table and cancellations have nothing to tell.
        here.lines.removeIf([this](const BillLine &line) { return isMissing(line); });
        if (!m_tableId || here.cancelled || here.lines.isEmpty())
            return;
        // Compared with the whole KOT, not with this device's share. If 3 of 5 dishes were for
        // here and all 3 are printed, it is still a part, because other devices print the
        // remaining 2.
        const bool isAll = here.lines.size() == m_wanted.kot.lines.size();
        launch("The table doesn't know that its KOT is printed", tellPrinted(m_services, m_restaurant.id, *m_tableId, here, isAll));
    }
    QList<StationLines> groups() const { return splitByStation(m_missing.lines, m_place.menu); }
    KotRoutes others() const
    {
        const QStringList stations = stationIdsOf(groups());
        return kotStationsFor(m_place.places, {stations.begin(), stations.end()});
    }

    const Services m_services;
    const Restaurant m_restaurant;
    const KotPlace m_place;
    const std::optional<QString> m_tableId;
    const PrintActions::Kind m_kind;
    const KotPrint m_wanted;
    // Reads the clock from m_services, which therefore has to be declared above it. It marks the
    // start from which leaveOutCancelled looks for cancellations.
    const qint64 m_since = m_services.clock.milliseconds();
    KotPrint m_missing;
    QStringList m_sent;                      // the jobs
};

// Has no label and no takers. A failure is therefore neither kept among the unprinted nor offered
// to another device; the person can only try again, open the settings or dismiss it.
class TicketJob : public PaperJob {
public:
    TicketJob(Services services, QString restaurantId, PrintService::Ticket ticket, QString what)
        : PaperJob(std::move(restaurantId)), m_services(std::move(services)), m_ticket(std::move(ticket)), m_what(std::move(what))
    {
    }
    QString what() const override { return m_what; }
    Task<PrintReport> print() override { co_return co_await m_services.printing->onBillPrinter(restaurantId(), m_ticket); }

private:
    const Services m_services;
    const PrintService::Ticket m_ticket;
    const QString m_what;
};

}

std::shared_ptr<PrintActions> PrintActions::build(Providers &providers)
{
    return std::make_shared<PrintActions>(Services{
        .database = providers.get<SessionDatabase>(),
        .printing = providers.get<PrintService>(),
        .stations = providers.get<PrintStations>(),
        .orders = providers.get<OrdersRepository>(),
        .session = providers.get<SessionController>(),
        .connectivity = providers.get<Connectivity>(),
        .env = *providers.get<Env>(),
        .clock = *providers.get<Clock>(),
    });
}

Task<bool> PrintActions::printBill(Restaurant restaurant, Bill bill, Host host, Kind kind)
{
    // Keeps this object alive while the coroutine is suspended, since m_services is used after the
    // waits and the caller may have let go by then. The other actions do the same.
    const auto self = shared_from_this();
    const BillMoment moment{.reprint = kind == Reprint, .online = m_services.connectivity->isOnline() && m_services.orders->isOnline()};
    const auto read = [env = m_services.env, restaurant, bill, moment](Tx &tx) { return BillPlace::of(tx, env, restaurant, bill, moment); };
    const BillPlace place = co_await m_services.database->transaction(read);
    co_return co_await runPrint(m_services.printing, std::make_shared<BillJob>(m_services, restaurant, place, kind), host);
}

Task<bool> PrintActions::printKot(Restaurant restaurant, KotSlip kot, Host host, std::optional<QString> tableId, Kind kind, QString told)
{
    const auto self = shared_from_this();
    kot.reprint = kind == Reprint;
    const auto read = [id = restaurant.id, kot, tableId](Tx &tx) {
        const KotPlace place = KotPlace::of(tx, id);
        KotSlip slip = tableId ? withTable(tx, id, *tableId, kot) : kot;
        // Works on the slip after withTable has cut its lines, so only dishes that are still to
        // make are compared with what is on paper.
        if (slip.reprint)
            markPrintedAgain(slip, linesOnPaper(tx, id, tableId, slip));
        // Only these slips concern something the kitchen may have already, so takers are looked up
        // for them. A new KOT is routed with none.
        const bool isKnown = slip.cancelled || slip.update || slip.reprint;
        return std::tuple(place, slip, isKnown ? takersOf(tx, id, slip, place.menu) : KotTakers());
    };
    KotPlace place;
    KotTakers takers;
    std::tie(place, kot, takers) = co_await m_services.database->transaction(read);
    const QList<StationLines> groups = splitByStation(kot.lines, place.menu);
    const KotRoutes routes = kotRoutes(place.places, stationIdsOf(groups), takers);
    Task<bool> sending = sendKotParts(m_services, restaurant.id, kot, tableId, routes, place.places.others, groups, host);      // paper doesn't wait for it

    // The lines are this device's share, while the slip stays whole: the master copy and the check
    // for a part both need all the dishes.
    const KotPrint here{.kot = kot, .lines = linesFor(groups, routes.here)};
    bool isPrinted = true;
    if (!here.lines.isEmpty()) {
        isPrinted = co_await runPrint(m_services.printing, std::make_shared<KotJob>(m_services, restaurant, place, here, tableId, kind), host);
    } else if (masterKotPrinter(place.places.printers)) {
        // No station prints here, but this device has the master printer, so it gets its copy
        // without a job or a question. A problem is only told and doesn't make the KOT count as
        // unprinted.
        const KotReport report = co_await m_services.printing->kot(restaurant, place.menu, here);
        if (host && !report.problems.isEmpty())
            host->tellProblem(report.problems.join('\n'));
    }
    // The sending stands first, so it is waited for even if printing here failed. The other way
    // round, the short circuit would skip it.
    if (!co_await sending || !isPrinted)
        co_return false;
    // Names the devices in place of the caller's text, but not for a cancellation, which keeps the
    // text it came with.
    if (!routes.routes.isEmpty() && !kot.cancelled)
        told = "KOT #" + QString::number(kot.no) + " sent to " + namesOf(routes);
    if (host && !told.isEmpty())
        host->tell(told);
    co_return true;
}

Task<bool> PrintActions::printOnBillPrinter(Restaurant restaurant, PrintService::Ticket ticket, QString what, Host host)
{
    const auto self = shared_from_this();
    co_return co_await runPrint(m_services.printing, std::make_shared<TicketJob>(m_services, restaurant.id, ticket, what), host);
}

Task<> PrintActions::printKots(Restaurant restaurant, QList<KotSlip> kots, Host host, std::optional<QString> tableId, QString told)
{
    const auto self = shared_from_this();
    if (host && kots.isEmpty() && !told.isEmpty())
        host->tell(told);
    // The KOTs go one after another, and only the last carries the closing message. If the second
    // of three fails, told is emptied and the third gets nothing to say, so success isn't
    // announced for all.
    for (qsizetype i = 0; i < kots.size(); ++i)
        if (!co_await printKot(restaurant, kots[i], host, tableId, FirstPrint, i + 1 == kots.size() ? told : QString()))
            told.clear();
}

Task<bool> PrintActions::printsKots(QString restaurantId)
{
    const auto self = shared_from_this();
    const auto read = [restaurantId](Tx &tx) { return PrintPlaces::of(tx, restaurantId); };
    const PrintPlaces places = co_await m_services.database->transaction(read);
    // Any printer on this device is enough, whatever its role; of the other devices only those
    // that take KOTs count.
    co_return !places.printers.isEmpty() || std::ranges::any_of(places.others, &PrintStation::kots);
}

Task<> PrintActions::printTokens(Restaurant restaurant, Bill bill, Host host)
{
    const auto self = shared_from_this();
    if (!bill.token)
        co_return;
    const auto read = [id = restaurant.id](Tx &tx) { return menuToSplitBy(tx, id); };
    const Menu menu = co_await m_services.database->transaction(read);
    const TokenSlip token{.token = *bill.token, .at = bill.createdAt, .billNumber = bill.number, .type = bill.type, .lines = bill.lines};
    // Goes past runPrint, so there is no question and no second try. A problem is told once, with
    // only the first of the list.
    const PrintReport report = co_await m_services.printing->tokens(restaurant, menu, token);
    if (host && !report.problems.isEmpty())
        host->tellProblem("Token slip: " + report.problems.first());
}
