/*
 * Prints bills, KOTs, tokens and test slips on this device's printers, opens the cash drawer and
 * checks which printers answer. Public methods that aren't handed a printer load the list and
 * choose from it; slips then go through print, which hands a function that lays them out to the
 * transport and turns a failure into text. Those texts are gathered into reports, where KotReport
 * also says what is still on no paper. Methods are coroutines that hold a shared pointer to the
 * service while they wait, so it has to be owned by one before they are called.
 */
#include "features/printing/print_service.h"
#include "core/async/async.h"
#include "features/billing/billing_settings.h"
#include "features/printing/escpos.h"
#include "features/printing/logo_raster.h"
#include "features/printing/print_jobs.h"
#include "features/printing/receipt_settings.h"
#include "features/printing/station_split.h"
#include "features/printing/test_slips.h"
#include "features/account/restaurant_profile.h"
#include <algorithm>

namespace {

// Told by bill and onBillPrinter. For tokens a missing bill printer is no problem: they just don't
// print.
const QString noBillPrinter = QStringLiteral("No bill printer on this device. Add one in More → Printers.");

// One slip on one printer. Without a station it is a shared slip, which planOf may still add lines
// to.
struct KotJob {
    PrinterConfig printer;
    std::optional<QString> station = {};     // that the slip is headed with
    QList<BillLine> lines = {};
};

// Each line of the KOT ends up either in one of the jobs or in withoutPrinter, so none is lost
// silently.
struct KotPlan {
    QList<KotJob> jobs = {};
    QList<BillLine> withoutPrinter = {};
    QStringList stationsWithoutPrinter = {};
};

// A station has a slip of its own where the restaurant wants that, or where its printer serves no other; the rest share one.
KotPlan planOf(const Printers &printers, bool splitByStation, const QList<StationLines> &groups)
{
    KotPlan plan;
    for (const auto &[station, lines] : groups) {
        const PrinterConfig *printer = kotPrinterFor(printers, station.id);
        if (!printer) {
            plan.withoutPrinter += lines;
            plan.stationsWithoutPrinter << station.name;
            continue;
        }
        // Say Grill and Bar go to printer P, which serves both, and Tandoor to Q, which serves
        // nothing else. Without splitting, P gets one slip with the lines of Grill and Bar and no
        // heading, and Q one headed Tandoor. With splitting there are three slips, two of them on
        // P.
        const bool isAlone = splitByStation || printer->stationIds == QStringList(station.id);
        // A slip headed with a station is never added to, even on the same printer.
        const auto isShared = [&](const KotJob &job) { return !job.station && job.printer.id == printer->id; };
        const auto shared = isAlone ? plan.jobs.end() : std::ranges::find_if(plan.jobs, isShared);
        if (shared != plan.jobs.end())
            shared->lines += lines;
        else
            plan.jobs.append({*printer, isAlone ? std::optional(station.name) : std::nullopt, lines});
    }
    return plan;
}

// The first Bluetooth printer for bills, else the first Bluetooth printer of any role, else null.
// The result points into `printers`, which has to outlive it; check also compares it by address.
const PrinterConfig *preferredBluetooth(const Printers &printers)
{
    const PrinterConfig *first = nullptr;
    for (const PrinterConfig &printer : printers) {
        if (printer.kind != PrinterKind::Bluetooth)
            continue;
        if (printer.role == PrinterRole::Bill)
            return &printer;
        first = first ? first : &printer;
    }
    return first;
}

// Written to follow the printer's name and a colon, as problemOf puts it.
QString adviceFor(PrinterKind kind)
{
    switch (kind) {
    case PrinterKind::Network: return QStringLiteral("not reachable. Check it is on and on the same Wi-Fi.");
    case PrinterKind::Bluetooth: return QStringLiteral("not connected. Check Bluetooth is on and the printer is on and nearby.");
    case PrinterKind::Usb: return QStringLiteral("not plugged in. Check the cable and that it is on.");
    case PrinterKind::Windows: return QStringLiteral("not connected. Check the cable and that it is switched on.");
    case PrinterKind::BuiltIn: break;
    }
    return QStringLiteral("not responding.");
}

// Counts one print job as one slip. Where a job holds several, as in tokens, the caller
// multiplies.
PrintReport reportOf(const std::optional<QString> &problem)
{
    return problem ? PrintReport{.problems = {*problem}} : PrintReport{.printed = 1};
}

// What to tell of the failure being handled.
QString reason(const QString &otherwise)
{
    // Throws the current exception again to sort it by type, so this may only be called from
    // within a catch block; elsewhere the bare throw ends the program. A PrintFailure has its own
    // words for people, while other errors are put in place of the %1 in `otherwise`.
    try {
        throw;
    } catch (const PrintFailure &failure) {
        return failure.message;
    } catch (const std::exception &error) {
        return otherwise.arg(QString::fromUtf8(error.what()));
    }
}

}

std::shared_ptr<PrintService> PrintService::build(Providers &providers)
{
    return std::make_shared<PrintService>(providers.get<PrinterStore>(), providers.get<PrinterTransport>(), providers.get<LogoStore>(),
                                          providers.get<UnprintedSlips>(), *providers.get<Clock>());
}

PrintService::PrintService(std::shared_ptr<PrinterStore> store, std::shared_ptr<PrinterTransport> transport, std::shared_ptr<LogoStore> logos,
                           std::shared_ptr<UnprintedSlips> unprinted, Clock clock)
    : m_store(std::move(store)), m_transport(std::move(transport)), m_logos(std::move(logos)), m_unprinted(std::move(unprinted)), m_clock(std::move(clock))
{
}

Task<Printers> PrintService::printers(QString restaurantId)
{
    const auto self = shared_from_this();
    try {
        co_return co_await m_store->load(restaurantId);
    } catch (const SessionOver &) {
        // The end of the session has to reach the caller. As an empty list it would look like a
        // device without printers.
        throw;
    } catch (const std::exception &problem) {
        qWarning("The list of printers can't be read: %s", problem.what());
        co_return Printers();
    }
}

Task<std::optional<QString>> PrintService::print(PrinterConfig printer, Ticket ticket)
{
    const auto self = shared_from_this();
    // Runs on the printer's thread, maybe after this coroutine has moved on, so it captures
    // copies. The shared pointer to the images keeps them alive while the slip uses the plain one.
    const auto makeSlip = [images = m_images, paper = printer.paper(), ticket] {
        EscPos slip(paper, images.get());
        ticket(slip);
        return slip.bytes();
    };
    std::optional<QString> problem;
    try {
        co_await m_transport->write(printer, makeSlip);
    } catch (...) {
        problem = printer.name + ": " + reason(QStringLiteral("Printing failed (%1)"));
    }
    // Not waited for: the slip is on paper, and failing to note the printer must not turn that
    // into a problem.
    if (!problem)
        launch("The printer used last was not stored", m_store->markUsed(printer));
    // Sent after success and failure alike, for each slip that goes through here. The cash drawer
    // doesn't.
    emit finished(printer.id, problem);
    co_return problem;
}

Task<std::optional<QString>> PrintService::printBill(PrinterConfig printer, Restaurant restaurant, BillSlip content)
{
    const auto self = shared_from_this();
    const auto logoKey = RestaurantProfile::of(restaurant).logoKey;
    QByteArray logo;
    // The logo is fetched before the ticket is made, because the ticket is a plain function on
    // another thread and can't wait for it. It is turned into dots only there, to fit the width of
    // the paper. Without a logo the bytes stay empty.
    if (logoKey && ReceiptSettings::billShows(restaurant, "logo"))
        logo = co_await m_logos->bytes(restaurant.id, *logoKey);
    const auto ticket = [=](EscPos &slip) {
        billTicket(slip, restaurant, content, rasterizeLogo(logo, slip.paper().mm, ReceiptSettings::billLogoSize(restaurant)));
    };
    co_return co_await print(printer, ticket);
}

// Makes the print tasks for the stations and then for the master KOT, and waits for the first only
// when all are made. What doesn't reach paper is collected in report.missing, whatever the cause:
// no printer, a printer left alone, or a failure. Only the first and the last also give a problem.
Task<KotReport> PrintService::kot(Restaurant restaurant, Menu menu, KotPrint wanted, QSet<QString> leftAlone)
{
    const auto self = shared_from_this();
    const KotSlip kot = wanted.kot;
    const Printers printers = co_await this->printers(restaurant.id);
    const KotPlan plan = planOf(printers, BillingSettings::of(restaurant).splitKotByStation, splitByStation(wanted.lines, menu));
    // Lines without a printer count as missing from the start. The first pair of braces is the
    // PrintReport that KotReport derives from.
    KotReport report{{}, {.kot = kot, .lines = plan.withoutPrinter, .master = false}};
    if (!plan.withoutPrinter.isEmpty())
        report.problems << "No printer for " + plan.stationsWithoutPrinter.join(", ") + ". " + tellKitchen(kot, plan.withoutPrinter);
    // An empty list of lines is the only mark of the master KOT, so a station's job must have at
    // least one line.
    struct Running {
        QString printer;
        QList<BillLine> lines;               // none: the master KOT
        Task<std::optional<QString>> problem;
    };
    std::vector<Running> running;
    for (qsizetype i = 0; i < plan.jobs.size(); ++i) {
        if (leftAlone.contains(plan.jobs[i].printer.id)) {
            report.missing.lines += plan.jobs[i].lines;
            continue;
        }
        KotSlip part = kot;
        part.lines = plan.jobs[i].lines;
        // Numbered by the whole plan, with those left alone: if the second of three is skipped,
        // the others are still 1 of 3 and 3 of 3.
        const KotPart place{.station = plan.jobs[i].station, .number = i + 1, .count = plan.jobs.size()};
        running.push_back({plan.jobs[i].printer.id, part.lines, print(plan.jobs[i].printer, [=](EscPos &slip) { kotTicket(slip, restaurant, part, place); })});
    }
    // Split from all lines of the KOT, not from the wanted ones: the master KOT shows the whole
    // slip, even if only some station lines are still to be printed.
    const QList<StationLines> stations = splitByStation(kot.lines, menu);
    const PrinterConfig *master = wanted.master ? masterKotPrinter(printers) : nullptr;
    const bool isChange = kot.cancelled || kot.update;
    const bool isLeftAlone = master && leftAlone.contains(master->id);       // nobody knows yet which KOTs it gets
    // A plain KOT gets a master only if masterKotFor says so for its number of stations. A
    // cancellation ignores that rule and goes to the master printer only if the KOT had a master
    // before. An update gets one in either case. If the master printer is left alone, a change
    // stays wanted without asking the store, and is reported as missing below.
    if (master && (kot.cancelled || !masterKotFor(printers, stations.size()))
        && !(isChange && (isLeftAlone || co_await m_store->hasMasterKot(restaurant.id, kot.no, m_clock.seconds()))))
        master = nullptr;
    if (master && isLeftAlone)
        report.missing.master = true;
    else if (master)
        running.push_back({master->id, {}, print(*master, [=](EscPos &slip) { masterKotTicket(slip, restaurant, kot, stations); })});

    // Results are taken in the order the tasks were made, so problems are listed in that order
    // too. Each failed slip gives its lines back to `missing`, also where its problem has been
    // listed already.
    for (Running &one : running) {
        const std::optional<QString> problem = co_await one.problem;
        const bool isMaster = one.lines.isEmpty();
        if (problem) {
            if (!report.problems.contains(*problem))         // of a printer that several stations share
                report.problems << *problem;
            report.failed << one.printer;
            report.missing.lines += one.lines;
            report.missing.master |= isMaster;
            continue;
        }
        ++report.printed;
        // Noted only after it has printed. A later cancellation or update looks this up to decide
        // whether the master printer has to hear of it.
        if (isMaster)
            co_await m_store->markMasterKot(restaurant.id, kot.no, m_clock.seconds());
    }
    co_return report;
}

Task<PrintReport> PrintService::bill(Restaurant restaurant, BillSlip content, QSet<QString> leftAlone)
{
    const auto self = shared_from_this();
    const Printers printers = co_await this->printers(restaurant.id);
    const PrinterConfig *printer = billPrinter(printers);
    if (!printer)
        co_return PrintReport{.problems = {noBillPrinter}};
    // An empty report, with nothing printed and no problem, is how the caller can tell a printer
    // left alone from one that failed.
    if (leftAlone.contains(printer->id))
        co_return PrintReport();
    PrintReport report = reportOf(co_await printBill(*printer, restaurant, content));
    // Nothing printed here means that the printer was tried and failed, as the other cases have
    // returned above.
    if (report.printed == 0)
        report.failed << printer->id;
    co_return report;
}

Task<PrintReport> PrintService::tokens(Restaurant restaurant, Menu menu, TokenSlip token)
{
    const auto self = shared_from_this();
    const Printers printers = co_await this->printers(restaurant.id);
    const PrinterConfig *printer = billPrinter(printers);
    if (!printer || token.lines.isEmpty())
        co_return PrintReport();
    const auto settings = BillingSettings::of(restaurant);
    QList<TokenSlip> slips;
    if (!settings.splitTokenByStation)
        slips << token;
    // One slip for each station, a copy of the token with that station's lines and name. Without
    // splitting the list is empty and the one slip from above stands alone.
    for (const auto &[station, lines] : settings.splitTokenByStation ? splitByStation(token.lines, menu) : QList<StationLines>()) {
        slips << token;
        slips.last().lines = lines;
        slips.last().station = station.name;
    }
    const int copies = settings.tokenCopies;
    const auto ticket = [=](EscPos &paper) {
        for (const TokenSlip &slip : slips) {
            for (int copy = 1; copy <= copies; ++copy)
                tokenSlip(paper, restaurant, slip, copy, copies);
        }
    };
    // All slips and their copies are a single print job, so they succeed or fail together. With 3
    // stations and 2 copies, success counts 1 × 2 × 3 = 6 slips, and failure stays at 0.
    PrintReport report = reportOf(co_await print(*printer, ticket));
    report.printed *= copies * int(slips.size());
    co_return report;
}

// Like tokens, this tells of a failure by its text alone and leaves `failed` empty.
Task<PrintReport> PrintService::onBillPrinter(QString restaurantId, Ticket ticket)
{
    const auto self = shared_from_this();
    const Printers printers = co_await this->printers(restaurantId);
    const PrinterConfig *printer = billPrinter(printers);
    if (!printer)
        co_return PrintReport{.problems = {noBillPrinter}};
    co_return reportOf(co_await print(*printer, ticket));
}

// Prints on the given printer without looking at the stored list. The role decides what comes out,
// unless test.master asks for the master KOT; any role but Master and Kot gets a bill.
Task<std::optional<QString>> PrintService::sample(PrinterConfig printer, Restaurant restaurant, Menu menu, TestPrint test)
{
    const auto self = shared_from_this();
    const qint64 now = m_clock.seconds();
    if (test.master || printer.role == PrinterRole::Master) {
        const KotSlip kot = sampleKot(menu, test.by, now);
        co_return co_await print(printer, [=](EscPos &slip) { masterKotTicket(slip, restaurant, kot, splitByStation(kot.lines, menu)); });
    }
    if (printer.role == PrinterRole::Kot) {
        QStringList stations;
        for (const Station &station : menu.sortedStations()) {
            if (printer.takesStation(station.id))
                stations << station.name;
        }
        // Heads the slip with the names of all stations this printer takes, or with nothing if it
        // takes none from the menu.
        const KotPart part{.station = stations.isEmpty() ? std::nullopt : std::optional(stations.join(", "))};
        const KotSlip kot = sampleKot(menu, test.by, now, printer.stationIds);
        co_return co_await print(printer, [=](EscPos &slip) { kotTicket(slip, restaurant, kot, part); });
    }
    // Gives the sample a footer where the restaurant has none. Only the local copy of the
    // restaurant changes, and the rest of its profile is kept because "rp" is copied before "ft"
    // is set.
    if (!RestaurantProfile::of(restaurant).billFooter) {
        JsonObject settings = restaurant.settings;
        JsonObject profile = groupAt(settings, "rp");
        profile["ft"] = "Thank you! Visit again.";
        settings["rp"] = std::move(profile);
        restaurant = restaurant.withSettings(std::move(settings));
    }
    const BillSlip content{
        .bill = sampleBill(restaurant, menu, test.upiAccount.value_or(QStringLiteral("cash")), test.by, now),
        .accountNames = {{"cash", "Cash"}, {test.upiAccount.value_or(QStringLiteral("upi")), "UPI"}},
        .upiId = test.upiId,
    };
    co_return co_await printBill(printer, restaurant, content);
}

// Writes to the transport directly, not through print: no `finished` is sent and the printer isn't
// noted as used last. drawerPrinter must return a printer that has a pin, as the pin is read
// unchecked.
Task<std::optional<QString>> PrintService::openDrawer(QString restaurantId)
{
    const auto self = shared_from_this();
    const Printers printers = co_await this->printers(restaurantId);
    const PrinterConfig *printer = drawerPrinter(printers);
    if (!printer)
        co_return QStringLiteral("No cash drawer on this device. Set one up in More → Hardware.");
    try {
        co_await m_transport->write(*printer, [pin = *printer->drawerPin] { return EscPos::drawerKick(pin); });
    } catch (...) {
        co_return "Cash drawer: " + reason(QStringLiteral("could not open (%1)"));
    }
    co_return std::nullopt;
}

Task<PrinterCheck> PrintService::check(QString restaurantId)
{
    const auto self = shared_from_this();
    const Printers printers = co_await this->printers(restaurantId);
    const PrinterConfig *bluetooth = preferredBluetooth(printers);
    PrinterCheck result;
    std::vector<std::pair<QString, Task<std::optional<QString>>>> running;
    // Must go by reference: the address of each printer is compared with `bluetooth`, and a copy
    // would never match. Bluetooth printers that aren't tested are still among the ids, but have
    // no problem listed.
    for (const PrinterConfig &printer : printers) {
        result.ids.insert(printer.id);
        if (printer.kind != PrinterKind::Bluetooth || &printer == bluetooth)   // only one of those can be connected at a time
            running.emplace_back(printer.id, problemOf(printer));
    }
    for (auto &[id, test] : running) {
        if (const std::optional<QString> problem = co_await test)
            result.problems[id] = *problem;
    }
    emit checked(restaurantId, result);
    co_return result;
}

// Where the transport can't tell, the printer counts as there, so nobody is warned without
// grounds. Only a network printer is asked a second time, after 2 seconds.
Task<std::optional<QString>> PrintService::problemOf(PrinterConfig printer)
{
    const auto self = shared_from_this();
    constexpr int breath = 2000;   // a printer that has just been busy may not answer the first time
    bool isThere = (co_await m_transport->reachable(printer)).value_or(true);
    if (!isThere && printer.kind == PrinterKind::Network) {
        co_await pause(breath);
        isThere = (co_await m_transport->reachable(printer)).value_or(true);
    }
    co_return isThere ? std::nullopt : std::optional(printer.name + ": " + adviceFor(printer.kind));
}

// False without a Bluetooth printer, and also where the transport can't tell: unlike problemOf,
// this claims a connection only if it is confirmed.
Task<bool> PrintService::reconnect(QString restaurantId)
{
    const auto self = shared_from_this();
    const Printers printers = co_await this->printers(restaurantId);
    const PrinterConfig *printer = preferredBluetooth(printers);
    co_return printer && (co_await m_transport->reachable(*printer)).value_or(false);
}

#include "moc_print_service.cpp"
