/*
 * Holds the rules of the form that adds or edits a printer: what it starts with, what can be
 * picked, and what is accepted. PrinterFormRules::read collects the stored state once, and the
 * other methods answer from that. build turns the filled form into a PrinterConfig, and throws a
 * ValidationException with a text for the user when something is missing or wrong. Saving the
 * result is left to the caller.
 */
#include "features/printing/printer_form.h"
#include "core/sort_stably.h"
#include "core/async/on_worker.h"
#include "core/ids.h"
#include "features/printing/kot_routing.h"
#include "features/printing/printer_address.h"
#include "features/printing/printer_store.h"
#include "features/printing/station_split.h"
#include "platform/bluetooth.h"
#include "platform/print_queue.h"
#include <algorithm>

namespace {

// The first in the list wins. The pointer leads into `printers`, so it is good only while that
// list stays unchanged.
const PrinterConfig *claiming(const Printers &printers, const QString &stationId)
{
    const auto found = std::ranges::find_if(printers, [&](const PrinterConfig &printer) { return printer.takesStation(stationId); });
    return found == printers.end() ? nullptr : &*found;
}

// Devices that don't look like printers are listed too, only marked: the guess by name may miss
// one.
QList<PrinterChoice> pairedBluetoothPrinters()
{
    QList<PrinterChoice> choices;
    for (const PairedDevice &device : Bluetooth::pairedDevices())
        choices.append({device.name, device.address, bluetoothDeviceType(device.name, device.classOfDevice) == DeviceType::Printer});
    return choices;
}

// A queue is reached by its name, so that is the address as well.
QList<PrinterChoice> queues()
{
    QList<PrinterChoice> choices;
    for (const QString &name : PrintQueue::all())
        choices.append({name, name});
    return choices;
}

QString addressOf(const PrinterForm &form)
{
    if (form.kind != PrinterKind::Network) {
        if (form.picked.value_or(QString()).isEmpty())
            throw ValidationException(QStringLiteral("Pick a printer."));
        return *form.picked;
    }
    if (form.address.trimmed().isEmpty())
        throw ValidationException(QStringLiteral("Enter the printer's IP address, e.g. 192.168.1.50."));
    const int port = networkAddress(form.address).port;
    if (port < 1 || port > 65535)
        throw ValidationException(QStringLiteral("The port must be between 1 and 65535."));
    const auto address = cleanNetworkAddress(form.address);
    if (!address)
        throw ValidationException(QStringLiteral("That does not look like an IP address. Enter it like 192.168.1.50."));
    return *address;
}

QString newId(const Printers &taken)
{
    return ShortIds::createUnused([&](const QString &id) { return std::ranges::find(taken, id, &PrinterConfig::id) != taken.end(); });
}

}

PrinterFormRules PrinterFormRules::read(Tx &tx, const QString &restaurantId, std::optional<PrinterConfig> printer, PrinterRole role)
{
    Printers others = storedPrinters(tx, restaurantId);
    // Adding a bill printer where there is one already means editing that one. It is copied before
    // the list is changed below, as `known` points into it.
    if (const PrinterConfig *known = billPrinter(others); known && !printer && role == PrinterRole::Bill)
        printer = *known;
    // The edited printer must not be among the others, or its own stations would seem to be taken
    // by somebody else.
    if (printer)
        others.removeIf([&](const PrinterConfig &other) { return other.id == printer->id; });
    return {.edited = printer, .role = printer ? printer->role : role, .menu = menuToSplitBy(tx, restaurantId), .others = others, .recent = recentPrinters(tx)};
}

QString PrinterFormRules::title() const
{
    const char *what = role == PrinterRole::Bill ? "bill" : role == PrinterRole::Kot ? "KOT" : "Master KOT";
    return QStringLiteral("%1 %2 printer").arg(edited ? "Edit" : "Add", what);
}

PrinterKind PrinterFormRules::initialKind() const
{
    // A stored kind that can't be chosen on this platform would match no option, so the form then
    // starts with the first one offered.
    const auto isOffered = [](PrinterKind kind) { return std::ranges::find(availablePrinterKinds, kind) != availablePrinterKinds.end(); };
    return edited && isOffered(edited->kind) ? edited->kind : availablePrinterKinds.front();
}

// Nothing means all stations without a printer of their own.
std::optional<StationIds> PrinterFormRules::initialStations() const
{
    if (role != PrinterRole::Kot)
        return std::nullopt;
    if (edited)
        return edited->stationIds ? std::optional(StationIds(edited->stationIds->begin(), edited->stationIds->end())) : std::nullopt;
    if (preset)
        return preset;
    // A second printer for the rest would get nothing, so the stations that none names are
    // suggested instead. With Grill, Bar and Tandoor, and Grill named by a printer, that is Bar
    // and Tandoor.
    return menu.stations.size() > 1 && catchAll() ? std::optional(unclaimedStations()) : std::nullopt;
}

const PrinterConfig *PrinterFormRules::catchAll() const
{
    const auto found = std::ranges::find_if(others, &PrinterConfig::takesTheRest);
    return found == others.end() ? nullptr : &*found;
}

QString PrinterFormRules::allStationsText() const
{
    const QString text = QStringLiteral("Every station without a printer of its own.");
    return catchAll() ? text + ' ' + catchAll()->name + " already does this, so it takes priority." : text;
}

// A printer that takes the rest names no station, so it doesn't count as claiming any.
StationIds PrinterFormRules::unclaimedStations() const
{
    StationIds ids;
    for (const Station &station : menu.stations) {
        if (!claiming(others, station.id))
            ids.insert(station.id);
    }
    return ids;
}

std::optional<QStringList> PrinterFormRules::checkedStations(const std::optional<StationIds> &chosen) const
{
    if (!chosen)
        return std::nullopt;
    // Goes through the menu, which gives its order and drops stations that are no longer in it.
    // The check for an empty list comes after that, so a choice of dropped stations only is
    // refused too.
    QStringList ids;
    for (const Station &station : menu.sortedStations()) {
        if (chosen->contains(station.id))
            ids << station.id;
    }
    if (ids.isEmpty() && asksForStations)
        throw ValidationException(QStringLiteral("Choose at least one station."));
    return ids;
}

// Only tells which stations would change printers; `others` stays as it is.
QStringList PrinterFormRules::moving(const std::optional<StationIds> &chosen) const
{
    QStringList texts;
    for (const Station &station : menu.sortedStations()) {
        const PrinterConfig *from = chosen && chosen->contains(station.id) ? claiming(others, station.id) : nullptr;
        if (from)
            texts << station.name + " (from " + from->name + ')';
    }
    return texts;
}

// Looks up devices on a worker, as the system may take its time to answer. Kinds other than
// Bluetooth and Windows have nothing to list and give an empty result.
Task<QList<PrinterChoice>> PrinterFormRules::choices(PrinterKind kind, QStringList recent)
{
    QList<PrinterChoice> found;
    if (kind == PrinterKind::Bluetooth)
        found = co_await onWorker(&pairedBluetoothPrinters);
    else if (kind == PrinterKind::Windows)
        found = co_await onWorker(&queues);
    // Recent printers are kept as device keys, so a config with just kind and address is made to
    // get a key of the same form.
    for (PrinterChoice &choice : found)
        choice.isRecent = recent.contains(PrinterConfig{.id = {}, .name = {}, .kind = kind, .address = choice.address}.deviceKey());
    // False sorts before true: recent printers come first, then other printers, then recent
    // devices of other types, then the rest. Equal ones keep the order in which they were found.
    const auto rank = [](const PrinterChoice &choice) { return std::pair(!choice.isPrinter, !choice.isRecent); };
    sortStably(found.begin(), found.end(), [&](const PrinterChoice &one, const PrinterChoice &other) { return rank(one) < rank(other); });
    co_return found;
}

QString PrinterFormRules::checkedAddress(const PrinterForm &form)
{
    return addressOf(form);
}

PrinterConfig PrinterFormRules::build(const PrinterForm &form) const
{
    // An edited printer starts as a copy, which keeps what is not set below, such as the cash
    // drawer's pin.
    PrinterConfig printer = edited.value_or(PrinterConfig{.id = {}, .name = {}, .address = {}, .masterKot = role == PrinterRole::Master});
    printer.address = addressOf(form);
    printer.stationIds = role == PrinterRole::Kot ? checkedStations(form.stations) : std::nullopt;
    // An edited printer keeps its id, by which its record is recognised.
    if (!edited)
        printer.id = newId(others);
    printer.role = role;
    // Made anew each time, so the name follows a change of stations.
    printer.name = role == PrinterRole::Kot ? kotPrinterName(printer.stationIds, menu) : printerRoleLabel(role);
    printer.kind = form.kind;
    printer.paperMm = form.paperMm;
    printer.autoCut = form.autoCut;
    printer.nativeQr = form.nativeQr;
    printer.appId.reset();
    return printer;
}

// Ids that the menu doesn't know are skipped before counting: three ids with one unknown still
// give "Bar & Grill printer". With no names, or more than two, it is the general name.
QString kotPrinterName(const std::optional<QStringList> &stationIds, const Menu &menu)
{
    QStringList names;
    for (const QString &id : stationIds.value_or(QStringList())) {
        if (const Station *station = menu.stations.find(id))
            names << station->name;
    }
    return names.size() == 1 || names.size() == 2 ? names.join(QStringLiteral(" & ")) + " printer" : QStringLiteral("Kitchen printer");
}
