/*
 * Turns the followed printers and menu into rows and choices that show where KOTs print, and sends
 * what somebody chooses to the database. The getters work everything out from the two followed
 * values when they are read, so no list derived from them can go stale here. route(), setMaster()
 * and setAlways() hand change() a function from printers to printers, which goes into a
 * transaction instead of altering the shown list. Where a printer's id is expected, "+" opens the
 * form for a new printer instead.
 */
#include "pages/settings/kot_routing_controller.h"
#include "core/widgets/qml_type.h"
#include "features/data/live_records.h"
#include "features/printing/kot_routing.h"
#include "features/printing/printer_setup.h"
#include "features/printing/printer_texts.h"
#include "pages/settings/print_sample.h"
#include "pages/settings/printer_setup_form.h"
#include "pages/widgets/tint.h"

namespace {

QString placeOf(const PrinterConfig &printer)
{
    return printerKindLabel(printer.kind) + " · " + printerAddressText(printer).value_or(QString());
}

QString iconOf(const PrinterConfig &printer)
{
    return printer.role == PrinterRole::Bill ? "receipt" : "kitchen";
}

}

void KotRoutingController::start()
{
    follow(m_printers, printersProvider(providers(), m_restaurantId));
    follow(m_menu, menuProvider(providers(), m_restaurantId));
    followRestaurant();
}

QVariantList KotRoutingController::routes() const
{
    QVariantList rows;
    for (const Station &station : m_menu->sortedStations()) {
        // Null when nothing prints this station. It can also be the bill printer, standing in
        // where no KOT printer does.
        const PrinterConfig *printer = kotPrinterFor(*m_printers, station.id);
        const bool isOnBills = printer && printer->role == PrinterRole::Bill;
        // Three cases share one row: no printer gives a warning and "Choose", the bill printer
        // gives a neutral tone with a note, and another printer gives success and an empty detail.
        rows << QVariantMap{{"id", station.id}, {"name", station.name},
                            {"detail", !printer ? "KOTs will not print" : isOnBills ? "No KOT printer: prints with the bills" : ""},
                            {"printer", printer ? printer->name : QStringLiteral("Choose")},
                            {"tone", !printer ? Tint::Warning : isOnBills ? Tint::Neutral : Tint::Success}};
    }
    return rows;
}

QString KotRoutingController::printerFor(const QString &stationId) const
{
    // An empty id means that no printer takes this station. route() compares with this answer, so
    // choosing the printer already in use, even the bill printer, saves nothing.
    const PrinterConfig *printer = kotPrinterFor(*m_printers, stationId);
    return printer ? printer->id : QString();
}

// The bill printer prints what is left over, where no KOT printer does.
QVariantList KotRoutingController::choicesFor(const QString &stationId) const
{
    QVariantList choices;
    bool hasRest = false;
    for (const PrinterConfig &printer : *m_printers) {
        const bool isRest = printer.takesTheRest();
        // Of the KOT printers that take the rest only the first is offered. With two of them, the
        // first finds hasRest false, sets it and is listed; the second finds it true and is
        // skipped. The role is tested first, so a printer of another role can't set the flag.
        if (printer.role != PrinterRole::Kot || (isRest && std::exchange(hasRest, true)))
            continue;
        choices << QVariantMap{{"value", printer.id}, {"text", printer.name}, {"help", placeOf(printer)}, {"icon", iconOf(printer)}};
    }
    // The bill printer stands in for the rest only while no KOT printer takes it, so this has to
    // come after the loop has settled hasRest.
    if (const PrinterConfig *bills = billPrinter(*m_printers); bills && !hasRest)
        choices << QVariantMap{{"value", bills->id}, {"text", bills->name}, {"help", "Prints with the bills"}, {"icon", iconOf(*bills)}};
    // The id comes from the page, and the station may no longer be on the menu. Its name is then
    // left out.
    const Station *station = m_menu->stations.find(stationId);
    choices << QVariantMap{{"value", "+"}, {"text", "New KOT printer"}, {"help", "Connect a printer for " + (station ? station->name : QString())}, {"icon", "add"}};
    return choices;
}

void KotRoutingController::change(std::function<Printers(const Printers &)> change)
{
    // The id and the menu are copied here, when the change is asked for, and the lambda uses
    // nothing of the page itself.
    launch(providers().get<SessionDatabase>()->transaction([=, id = m_restaurantId, menu = *m_menu](Tx &tx) { changeRouting(tx, id, menu, change); }));
}

void KotRoutingController::route(const QString &stationId, const QString &printerId)
{
    // The station goes along, so that the form for the new printer is given it as its choice.
    if (printerId == "+")
        launch(addPrinter(this, PrinterRole::Kot, std::set{stationId}));
    else if (printerId != printerFor(stationId))
        change([=](const Printers &printers) { return routeStation(printers, stationId, printerId); });
}

Task<> KotRoutingController::addPrinter(QPointer<KotRoutingController> self, PrinterRole role, std::optional<std::set<QString>> stations)
{
    co_await showPrinterForm(self, self->m_restaurantId, {}, role, stations);
}

QString KotRoutingController::detailOf(const PrinterConfig &printer) const
{
    // The order of roles decides the text. What falls through both tests is described by its
    // stations, for example "KOT printer · Grill, Bar" when it prints those two.
    if (printer.role == PrinterRole::Master)
        return placeOf(printer);
    if (printer.role == PrinterRole::Bill)
        return QStringLiteral("Your bill printer");
    const QStringList names = stationsPrintedOn(printer, *m_menu, *m_printers);
    return names.isEmpty() ? QStringLiteral("KOT printer") : "KOT printer · " + names.join(", ");
}

QVariantMap KotRoutingController::master() const
{
    // The master KOT may come from a printer with another role. "own" is true only for one with
    // the Master role, and an empty map means that there is none.
    const PrinterConfig *printer = masterKotPrinter(*m_printers);
    return printer ? QVariantMap{{"id", printer->id}, {"name", printer->name}, {"detail", detailOf(*printer)}, {"always", printer->masterAlways},
                                    {"own", printer->role == PrinterRole::Master}} : QVariantMap();
}

QVariantList KotRoutingController::masterChoices() const
{
    QVariantList choices;
    for (const PrinterConfig &printer : *m_printers)
        choices << QVariantMap{{"value", printer.id}, {"text", printer.name}, {"help", detailOf(printer)}, {"icon", iconOf(printer)}};
    choices << QVariantMap{{"value", "+"}, {"text", "New printer"}, {"help", "Connect a printer for the Master KOT"}, {"icon", "add"}};
    // Turning it off is offered only while there is something to turn off. The empty value comes
    // back to setMaster() as no printer.
    if (masterKotPrinter(*m_printers))
        choices << QVariantMap{{"value", ""}, {"text", "Don't print a Master KOT"}, {"help", ""}, {"icon", "close"}};
    return choices;
}

QVariantList KotRoutingController::unused() const
{
    const PrinterConfig *chosen = masterKotPrinter(*m_printers);
    QVariantList list;
    for (const PrinterConfig &printer : *m_printers) {
        // Without a chosen printer each one with the Master role is listed; otherwise the chosen
        // one is left out. Printers of other roles don't belong here, as they have their own work.
        if (printer.role == PrinterRole::Master && (!chosen || printer.id != chosen->id))
            list << QVariantMap{{"id", printer.id}, {"name", printer.name}, {"note", chosen ? "Not used: Master KOT prints on " + chosen->name : QStringLiteral("Not used: Master KOT is off")}};
    }
    return list;
}

void KotRoutingController::setMaster(const QString &printerId)
{
    // The braces pass no set at all, which differs from a set without stations. Below, an empty id
    // likewise becomes an empty optional.
    if (printerId == "+")
        launch(addPrinter(this, PrinterRole::Master, {}));
    else
        change([=](const Printers &printers) { return setMasterKot(printers, printerId.isEmpty() ? std::nullopt : std::optional(printerId)); });
}

void KotRoutingController::setAlways(bool always)
{
    // Copies the id and not the pointer, which leads into the shown printers and may not outlast
    // them.
    if (const PrinterConfig *printer = masterKotPrinter(*m_printers))
        change([=, id = printer->id](const Printers &printers) { return setMasterKot(printers, id, always); });
}

void KotRoutingController::testMaster()
{
    // test() dereferences both the printer and the restaurant without asking again, so both must
    // be there. The flag keeps a second sample from starting during the first.
    if (masterKotPrinter(*m_printers) && restaurant() && !m_isTesting)
        launch(test(this));
}

Task<> KotRoutingController::test(QPointer<KotRoutingController> self)
{
    const auto testing = during(self, &KotRoutingController::m_isTesting);
    // Clears an earlier success, so that it doesn't stand for the sample now being sent.
    self->m_tested = false;
    const bool isSent = co_await printSample(self, *self->restaurant(), *masterKotPrinter(*self->m_printers), *self->m_menu, true);
    // The page may have been closed while the sample was sent.
    if (self)
        self->m_tested = isSent;
}

TILLORA_QML_TYPE("Tillora.Pages", KotRoutingController)
#include "moc_kot_routing_controller.cpp"
