/*
 * Makes this device a print station for the others, and shows and removes the stations of the
 * restaurant. The page is drawn from the followed stations, printers and menu; a setter copies
 * this device's own record, alters the copy and saves it. read() must first supply the device id,
 * since own() finds that record by it. Switching off asks first if jobs still wait here, and
 * removing another station asks each time. Saving runs through store(), which turns failures into
 * a toast.
 */
#include "pages/settings/print_stations_controller.h"
#include "core/db/key_values.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/orders/orders_repository.h"
#include "features/printing/kot_routing.h"
#include "features/printing/printer_store.h"
#include "features/printing/station_setup.h"
#include "pages/dialogs/dialogs.h"

static const QString usualName = QStringLiteral("Counter PC");
static constexpr int longestName = 40;

PrintStationsController::PrintStationsController(QObject *parent) : RestaurantPage(parent)
{
    // Each key restarts the timer, so a name is saved once, 600 ms after the last one, and not
    // letter by letter.
    m_typed.setSingleShot(true);
    m_typed.setInterval(600);
    connect(&m_typed, &QTimer::timeout, this, &PrintStationsController::saveName);
}

PrintStationsController::~PrintStationsController()
{
    // A name typed less than 600 ms before the page closes would be lost otherwise.
    if (m_typed.isActive())
        saveName();
}

void PrintStationsController::start()
{
    m_worker = providers().get<PrintStationWorker>();
    connect(m_worker.get(), &PrintStationWorker::changed, this, &PrintStationsController::changed);
    follow(m_stations, printStationsProvider(providers(), m_restaurantId));
    follow(m_printers, printersProvider(providers(), m_restaurantId));
    follow(m_menu, menuProvider(providers(), m_restaurantId));
    followRestaurant();
    launch(read(this));
}

Task<> PrintStationsController::read(QPointer<PrintStationsController> self)
{
    const auto database = self->providers().get<SessionDatabase>();
    const auto look = [id = self->m_restaurantId](Tx &tx) {
        // The id and the stations come from one transaction, so the name below is looked up in a
        // list that matches.
        return std::tuple(installId(tx), preferredStation(tx, id), printStationsNow(tx, id));
    };
    const auto [deviceId, preferred, stations] = co_await database->transaction(look);
    if (!self)
        co_return;
    // Searches the list just read and not m_stations, which is followed separately and may not
    // have arrived yet.
    const auto own = std::ranges::find(stations, deviceId, &PrintStation::id);
    self->m_deviceId = deviceId;
    self->m_preferred = preferred.value_or(QString());
    self->m_name = own == stations.end() ? usualName : own->name;
    emit self->changed();
}

// Null while this device is no station, or before read() has given its id. The pointer leads into
// m_stations and holds only until that list changes, so those who alter the record copy it first.
const PrintStation *PrintStationsController::own() const
{
    const auto found = std::ranges::find(*m_stations, m_deviceId, &PrintStation::id);
    return found == m_stations->end() ? nullptr : &*found;
}

PrintStationList PrintStationsController::others() const
{
    PrintStationList list = *m_stations;
    list.removeIf([this](const PrintStation &station) { return station.id == m_deviceId; });
    return list;
}

QString PrintStationsController::summary() const
{
    if (own())
        return "On · " + printStationSummary(*own(), *m_menu);
    return m_printers->isEmpty() ? QStringLiteral("Add a printer to this device first") : QStringLiteral("Off");
}

// What it can't print any more can still be switched off.
bool PrintStationsController::canBills() const
{
    return billPrinter(*m_printers) || printsBills();
}

QString PrintStationsController::billsHelp() const
{
    return billPrinter(*m_printers) ? QStringLiteral("Customer bills from other devices") : QStringLiteral("This device has no bill printer");
}

int PrintStationsController::kots() const
{
    // With the station switched off the page shows All, though nothing is taken from other
    // devices.
    return int(own() ? kotsMode(*own()) : StationKots::All);
}

QVariantList PrintStationsController::kotModes() const
{
    QVariantList modes;
    for (const auto &[mode, text] : {std::pair(StationKots::All, "All"), {StationKots::Chosen, "Chosen"}, {StationKots::None, "None"}})
        modes << QVariantMap{{"value", int(mode)}, {"text", text}};
    return modes;
}

bool PrintStationsController::choosesKitchen() const
{
    return own() && kotsMode(*own()) == StationKots::Chosen;
}

QVariantList PrintStationsController::kitchen() const
{
    QVariantList list;
    for (const Station &station : m_menu->sortedStations())
        list << QVariantMap{{"value", station.id}, {"text", station.name}};
    return list;
}

QStringList PrintStationsController::chosen() const
{
    // A record without a kitchen set gives the same empty list as an empty set; kots() tells the
    // modes apart.
    const StationIds ids = own() ? own()->kitchen.value_or(StationIds()) : StationIds();
    return {ids.begin(), ids.end()};
}

QString PrintStationsController::missing() const
{
    const QStringList names = own() ? uncoveredStations(*own(), *m_menu, *m_printers) : QStringList();
    return names.isEmpty() ? QString() : "No printer here for " + names.join(", ") + ": add one in Printers, or those KOTs will not print.";
}

QVariantList PrintStationsController::stations() const
{
    const bool mayRemove = can("settings") || can("menu");
    QVariantList list;
    for (const PrintStation &station : *m_stations) {
        // This device can't be removed in the list; it is switched off by turn(), which warns only
        // of jobs that wait here.
        const bool isOwn = station.id == m_deviceId;
        list << QVariantMap{{"id", station.id}, {"name", station.name + (isOwn ? " (this device)" : "")},
                            {"detail", printStationSummary(station, *m_menu)}, {"removable", mayRemove && !isOwn}};
    }
    return list;
}

QString PrintStationsController::note() const
{
    return m_stations->isEmpty() ? QStringLiteral("None yet. Turn it on above on the device next to the printers (the billing till, a kitchen tablet). You can have several: one for bills, one per kitchen.")
                                 : QStringLiteral("A device sends each kitchen station’s KOT to the station that names it, else to one that takes all. It prints itself whatever it has a printer for.");
}

QList<PrintStation> PrintStationsController::billStations() const
{
    // Starts from others(), as this device needs no choice to send bills to itself.
    PrintStationList list = others();
    list.removeIf([](const PrintStation &station) { return !station.bills; });
    return list;
}

QVariantList PrintStationsController::targets() const
{
    const QList<PrintStation> stations = billStations();
    // With fewer than two stations there is nothing to choose. Two give three entries: the
    // automatic one, whose value is empty, and both stations.
    if (stations.size() < 2)
        return {};
    QVariantList list{QVariantMap{{"value", ""}, {"text", "Automatic (" + stations.first().name + ')'}}};
    for (const PrintStation &station : stations)
        list << QVariantMap{{"value", station.id}, {"text", station.name}};
    return list;
}

QString PrintStationsController::target() const
{
    const auto isPreferred = [this](const PrintStation &station) { return station.id == m_preferred; };
    // A preferred station that is gone or takes no bills any more shows as automatic. m_preferred
    // keeps its id, so the choice shows again if that station returns.
    return std::ranges::any_of(billStations(), isPreferred) ? m_preferred : QString();
}

// Awaits the given work and owns it, so it goes on when the page closes; the page is needed only
// for the toast. The end of the session is passed over in silence, and any other failure is shown.
Task<> PrintStationsController::store(QPointer<PrintStationsController> self, Task<> work)
{
    QString problem;
    try {
        co_await work;
    } catch (const SessionOver &) {
    } catch (...) {
        problem = messageOf(std::current_exception());
    }
    if (self && !problem.isEmpty())
        showToast(self, "Could not save: " + problem, ToastKind::Error);
}

// No station means that this device stops being one. saveName() can also bring the destructor
// here, so the task must not rely on the page staying.
void PrintStationsController::save(std::optional<PrintStation> station)
{
    ::launch("Saving the print station", store(this, savePrintStation(providers().get<PrintStations>(), m_restaurantId, std::move(station))));
}

void PrintStationsController::turn(bool on)
{
    if (!on)
        return launch(turnOff(this));
    const QString name = m_name.trimmed().left(longestName);
    // Takes on what the printers of this device can do: bills only with a bill printer, and the
    // kitchen stations that they cover. If that comes to nothing, the check below refuses and
    // nothing is saved.
    const PrintStation station{.id = m_deviceId, .name = name.isEmpty() ? usualName : name, .bills = billPrinter(*m_printers) != nullptr, .kitchen = coveredKitchen(*m_printers)};
    if (m_printers->isEmpty() || !station.prints())
        return showToast(this, "Add a printer to this device first, then make it a print station.", ToastKind::Error);
    save(station);
}

// Gives the labels of the jobs still open for a station; an empty list means that nothing would be
// left unprinted.
Task<QStringList> PrintStationsController::waitingAt(QString stationId) const
{
    const auto read = [id = m_restaurantId, stationId](Tx &tx) {
        QStringList names;
        for (const PrintJob &job : openJobs(tx, id, stationId))
            names << job.label();
        return names;
    };
    const auto database = providers().get<SessionDatabase>();
    co_return co_await database->transaction(read);
}

static QString willBeMissing(const QStringList &names, const QString &where)
{
    return "Still to be printed " + where + ": " + names.join(", ") + ". Nobody will print " + (names.size() == 1 ? "it." : "them.");
}

// Whoever sent what still waits here believes that it will be printed.
Task<> PrintStationsController::turnOff(QPointer<PrintStationsController> self)
{
    const QStringList names = co_await self->waitingAt(self->m_deviceId);
    const Confirmation question{.title = "Stop printing for other devices?", .message = willBeMissing(names, "here"),
                                .confirmLabel = "Stop printing", .danger = true};
    // The page is checked twice, as it may close while the jobs are read and again while the
    // question is open. With nothing waiting, no question is asked.
    if (self && (names.isEmpty() || co_await askToConfirm(self, question)) && self)
        self->save({});
    else if (self)
        emit self->changed();                // the switch stays as it was
}

void PrintStationsController::rename(const QString &name)
{
    // The page shows the text as typed; trimming and the limit of 40 characters apply only when it
    // is saved.
    m_name = name;
    m_typed.start();
    emit changed();
}

void PrintStationsController::saveName()
{
    const QString name = m_name.trimmed().left(longestName);
    // An empty name leaves the stored one alone, and an unchanged one saves nothing. While the
    // device is no station the name stays in m_name, where turn() picks it up.
    if (!own() || name.isEmpty() || name == own()->name)
        return;
    PrintStation station = *own();
    station.name = name;
    save(station);
}

// One that prints nothing any more is switched off.
void PrintStationsController::change(const PrintStation &station)
{
    // Switching off bills on a station that takes no KOTs leaves nothing to print, so it goes
    // through turnOff() and its warning about waiting jobs.
    if (station.prints())
        save(station);
    else
        launch(turnOff(this));
}

void PrintStationsController::setBills(bool on)
{
    if (!own())
        return;
    PrintStation station = *own();
    station.bills = on;
    change(station);
}

void PrintStationsController::setKots(int mode)
{
    if (!own())
        return;
    PrintStation station = *own();
    station.kitchen = kitchenForMode(StationKots(mode), *m_menu, *m_printers);
    change(station);
}

void PrintStationsController::choose(const QString &stationId, bool isTaken)
{
    // Only in the Chosen mode is there a set to alter, and the test makes sure that own() isn't
    // null below.
    if (!choosesKitchen())
        return;
    PrintStation station = *own();
    if (isTaken)
        station.kitchen->insert(stationId);
    else
        station.kitchen->erase(stationId);
    // Only the copy has lost its last kitchen station. Nothing is saved, and changed() makes the
    // page read chosen() again and show it as still taken.
    if (station.kitchen->empty())
        emit changed();                      // the last one stays
    else
        save(station);
}

void PrintStationsController::remove(const QString &stationId)
{
    const auto found = std::ranges::find(*m_stations, stationId, &PrintStation::id);
    if (found != m_stations->end())
        launch(removeOther(this, *found));
}

// The station is taken by value, because the followed list may change during the waits.
Task<> PrintStationsController::removeOther(QPointer<PrintStationsController> self, PrintStation station)
{
    // Fetched before the first wait, so that a confirmed removal goes through even if the page has
    // closed by then.
    const auto stations = self->providers().get<PrintStations>();
    const QString restaurantId = self->m_restaurantId;
    const QStringList names = co_await self->waitingAt(station.id);
    Confirmation question{.title = "Remove " + station.name + '?', .message = "Other devices stop sending it bills and KOTs. Turn it on again on that device to bring it back.",
                          .confirmLabel = "Remove", .danger = true};
    if (!names.isEmpty())                    // the kitchen may have been told by now: nobody else prints them
        question.message.prepend(willBeMissing(names, "there") + ' ');
    if (self && co_await askToConfirm(self, question))
        co_await store(self, stations->removeStation(restaurantId, station.id));
}

void PrintStationsController::sendTo(const QString &stationId)
{
    m_preferred = stationId;
    emit changed();
    // An empty id means automatic and is stored as no preference, which read() turns back into an
    // empty text.
    const auto write = [id = m_restaurantId, stationId](Tx &tx) { setPreferredStation(tx, id, stationId.isEmpty() ? std::nullopt : std::optional(stationId)); };
    launch(store(this, providers().get<SessionDatabase>()->transaction(write)));
}

TILLORA_QML_TYPE("Tillora.Pages", PrintStationsController)
#include "moc_print_stations_controller.cpp"
